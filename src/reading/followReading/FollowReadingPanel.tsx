import { useQuery } from '@tanstack/react-query';
import Mic from 'lucide-react-native/icons/mic';
import { useEffect, useEffectEvent, useState, useSyncExternalStore, type ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { RecordingListeningPrompt } from '@/audio/RecordingListeningPrompt';
import { RecordingMicButton } from '@/audio/RecordingMicButton';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { useRecordingMetering } from '@/audio/useRecordingMetering';
import { createVoiceRecorder } from '@/audio/createVoiceRecorder';
import { VOICE_FILE_RECORDING_OPTIONS } from '@/audio/voiceRecordingFile';
import { usePlatformAudioRecorder, type PlatformAudioRecorder } from '@/platform/sound/audioRecorder';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { useServerSilence } from '@/ui/status/useServerSilence';
import { cardFrame } from '@/ui/pageStyles';
import { learningQueryKeys } from '../learningQueries';
import { PlaybackFailure } from '../PlaybackFailure';
import { cleanPodcastSubtitleText } from '../podcasts/podcastCues';
import type { FollowReadingSession } from './createFollowReadingSession';
import { fetchFollowReadingConfig } from './followReadingApi';
import type { FollowReadingTarget } from './followReadingRecords';
import { isFollowReadable, isFollowReadingBusy, type FollowReadingSheetStatus } from './followReadingState';
import { FollowReadingOutcome } from './FollowReadingOutcome';
import { PlayButton } from './PlayButton';

const DEFAULT_MAX_RECORDING_MS = 15_000;
const CONFIG_STALE_AFTER_MS = 30_000;
/** What stands above the sentence, the microphone and the prompt above that, in points. */
const HEIGHT_BESIDE_SENTENCE = 510;

const STATUS_TEXTS: Record<FollowReadingSheetStatus, string> = {
  idle: '播放已暂停，先跟读当前句子。',
  starting: '正在打开麦克风。',
  recording: '正在录音，读完后提交评分。',
  finalizing: '正在处理录音。',
  uploading: '正在上传录音。',
  queued: '评估任务已排队。',
  processing: '正在计算发音评分。',
  delayed: '评估仍在后台处理中。',
  complete: '评估完成。',
  failed: '评估失败。',
};

export type FollowReadingPanelProps = {
  session: FollowReadingSession;
  activeTarget: FollowReadingTarget | null;
  /** The page plays the original now. */
  isCueSegmentPlaybackActive: boolean;
  /** The original is about to play. */
  isCueSegmentPlaybackPending: boolean;
  /** Why the original isn't heard: the page that says so lies under the sheet. */
  cueSegmentPlaybackError: string | null;
  /** Pauses the original when it plays or is about to, else plays it. */
  onPlayCueSegment: () => Promise<unknown>;
};

export function FollowReadingPanel({
  session,
  activeTarget,
  isCueSegmentPlaybackActive,
  isCueSegmentPlaybackPending,
  cueSegmentPlaybackError,
  onPlayCueSegment,
}: FollowReadingPanelProps) {
  const state = useSyncExternalStore(session.subscribe, session.read);
  const asker = useAsker();
  const learner = asker.accessToken ? asker : null;
  const config = useQuery({
    queryKey: learningQueryKeys.followReadingConfig,
    queryFn: ({ signal }) => fetchFollowReadingConfig(signal),
    staleTime: CONFIG_STALE_AFTER_MS,
  });
  const serverSilence = useServerSilence();
  const maxRecordingMs = config.data?.maxRecordingMs || DEFAULT_MAX_RECORDING_MS;

  const { status, recordingUri } = state;
  const ownRecording = useCommonAudioPlayer({
    tracks: recordingUri
      ? [
          {
            id: 'follow-reading-recording-preview',
            kind: 'audio',
            title: '我的录音',
            sourceUri: recordingUri,
          },
        ]
      : [],
    autoAdvanceEnabled: false,
    playlistEnabled: false,
  });
  const recorder = usePlatformAudioRecorder(VOICE_FILE_RECORDING_OPTIONS);
  const [microphone] = useState(() => createVoiceRecorder(recorder));

  // The prompt must not hide the sentence that is being read.
  const [panelHeight, setPanelHeight] = useState(0);
  const [sentenceHeight, setSentenceHeight] = useState(0);
  const hasRoomForPrompt = sentenceHeight + HEIGHT_BESIDE_SENTENCE <= panelHeight;

  const isBusy = isFollowReadingBusy(status);
  const isMicrophoneInUse = status === 'starting' || status === 'recording' || isBusy;
  // Also when it was only being loaded at the press, or is tried again after a failure.
  const isOriginalWanted = isCueSegmentPlaybackActive || isCueSegmentPlaybackPending;
  const pauseOriginal = useEffectEvent(() => void onPlayCueSegment().catch(() => {}));
  useEffect(() => {
    if (isMicrophoneInUse && isOriginalWanted) pauseOriginal();
  }, [isMicrophoneInUse, isOriginalWanted]);

  return (
    <View onLayout={({ nativeEvent }) => setPanelHeight(nativeEvent.layout.height)} style={styles.panel}>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.header}>
          <View style={styles.badge}>
            <Icon glyph={Mic} size={20} color={colors.greenQuiet} />
          </View>
          <View style={styles.headings}>
            <Heading style={styles.title}>跟读评价</Heading>
            <Text aria-live="polite" style={styles.meta}>
              {STATUS_TEXTS[status]}
            </Text>
          </View>
        </View>

        <SentenceCard target={activeTarget} onHeightChange={setSentenceHeight}>
          <PlayButton
            name="原文"
            isPlaying={isCueSegmentPlaybackActive}
            isLoading={isCueSegmentPlaybackPending}
            disabled={!canPlayOriginal(activeTarget) || isMicrophoneInUse}
            onPress={async () => {
              await ownRecording.pause();
              await onPlayCueSegment();
            }}
          />
          <PlayButton
            name="我的录音"
            isPlaying={ownRecording.isPlaying}
            isLoading={ownRecording.isLoading}
            disabled={!recordingUri || isMicrophoneInUse}
            onPress={async () => {
              if (isCueSegmentPlaybackActive) await onPlayCueSegment();
              await (ownRecording.isPlaying ? ownRecording.pause() : ownRecording.play());
            }}
          />
        </SentenceCard>
        <PlaybackFailure message={cueSegmentPlaybackError ?? ownRecording.errorMessage} />

        {(status === 'starting' || isBusy) && (
          <View style={styles.waiting}>
            <ActivityIndicator size="small" color={colors.greenQuiet} />
            <Text style={styles.meta}>{STATUS_TEXTS[status]}</Text>
          </View>
        )}
        <FollowReadingOutcome state={state} onRefresh={() => void session.refresh(learner)} />
        {!config.data && serverSilence && <Text style={styles.noticeText}>{serverSilence.title}</Text>}
        {!config.data && config.isError && (
          <View role="alert" style={styles.notice}>
            <Text style={styles.noticeText}>跟读录音配置加载失败，请重试。</Text>
            <AppButton
              label="重新加载"
              size="compact"
              tone="secondary"
              onPress={() => void config.refetch()}
            />
          </View>
        )}
        {config.data?.enabled === false && <Text style={styles.noticeText}>跟读评估暂未开放。</Text>}
      </ScrollView>

      <Microphone
        recorder={recorder}
        status={status}
        progress={state.recordedMs / maxRecordingMs}
        hasRoomForPrompt={hasRoomForPrompt}
        disabled={isBusy || !isFollowReadable(activeTarget) || config.data?.enabled !== true}
        onPressIn={() =>
          void session.press({
            microphone,
            learner,
            target: activeTarget,
            maxRecordingMs,
            silence: ownRecording.pause,
          })
        }
        onRelease={() => void session.release(learner)}
      />
    </View>
  );
}

type SentenceCardProps = {
  target: FollowReadingTarget | null;
  onHeightChange: (height: number) => void;
  children: ReactNode;
};

function SentenceCard({ target, onHeightChange, children }: SentenceCardProps) {
  const chineseText = cleanPodcastSubtitleText(target?.chineseText);
  return (
    <View style={styles.card}>
      <View onLayout={({ nativeEvent }) => onHeightChange(nativeEvent.layout.height)} style={styles.sentence}>
        <Text style={styles.russian}>
          {cleanPodcastSubtitleText(target?.russianText) || '播放到字幕后会显示当前句子'}
        </Text>
        {chineseText !== '' && <Text style={styles.chinese}>{chineseText}</Text>}
      </View>
      <View style={styles.buttons}>{children}</View>
    </View>
  );
}

/** An episode's sentence can be played only where it begins and ends. */
function canPlayOriginal(target: FollowReadingTarget | null): boolean {
  if (!isFollowReadable(target)) return false;
  const { targetType, startMs, endMs } = target;
  return targetType !== 'podcast' || (startMs !== undefined && endMs !== undefined && endMs > startMs);
}

type MicrophoneProps = {
  recorder: PlatformAudioRecorder;
  status: FollowReadingSheetStatus;
  progress: number;
  hasRoomForPrompt: boolean;
  disabled: boolean;
  onPressIn: () => void;
  onRelease: () => void;
};

/** Lies over the end of the content. Apart from that, since the voice redraws it ten times a second. */
function Microphone({ recorder, status, hasRoomForPrompt, ...button }: MicrophoneProps) {
  const { bottom } = useSafeAreaInsets();
  const { voiceLevel } = useRecordingMetering(recorder);
  const isRecording = status === 'recording';
  const isBusy = isFollowReadingBusy(status);
  return (
    <View style={[styles.microphone, { paddingBottom: Math.max(20, bottom + 12) }]}>
      {isRecording && hasRoomForPrompt && <RecordingListeningPrompt voiceLevel={voiceLevel} />}
      <RecordingMicButton
        accessibilityLabel="按住录制跟读语音，松开发送"
        label={describeMicrophone(status)}
        status={isRecording ? 'recording' : isBusy ? 'sending' : 'idle'}
        recordingVariant="call"
        voiceLevel={voiceLevel}
        {...button}
      />
    </View>
  );
}

function describeMicrophone(status: FollowReadingSheetStatus): string {
  if (status === 'recording') return '松开发送';
  if (status === 'starting') return '准备录音';
  if (isFollowReadingBusy(status)) return '评价处理中';
  return status === 'idle' ? '按住跟读' : '按住重新跟读';
}

const styles = StyleSheet.create({
  panel: { flex: 1 },
  // The microphone clears the end of the content.
  content: { gap: spacing.page, paddingBottom: 200 },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingRight: 44 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
  },
  headings: { flex: 1 },
  title: { ...typography.sectionTitle, fontWeight: '700', color: colors.greenHouse },
  meta: { ...typography.label, flexShrink: 1, color: colors.espressoSoft },
  card: {
    ...cardFrame,
    gap: spacing.card,
    padding: spacing.page,
  },
  russian: { fontSize: 20, lineHeight: 30, fontWeight: '600', color: colors.espresso },
  chinese: { ...typography.body, color: colors.espressoSoft },
  sentence: { gap: spacing.card },
  buttons: { flexDirection: 'row', gap: spacing.group },
  waiting: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.group },
  notice: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  noticeText: { ...typography.body, flexShrink: 1, color: colors.espressoSoft, textAlign: 'center' },
  microphone: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    gap: spacing.card,
    pointerEvents: 'box-none',
  },
});
