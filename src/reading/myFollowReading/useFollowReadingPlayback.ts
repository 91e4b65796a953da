import { useMutation } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { useLeaving } from '@/platform/useLeaving';
import { useAsker } from '@/session/asker';
import { isToldElsewhere } from '@/session/requestErrors';
import {
  type FollowReadingHistoryRecord,
  releaseFollowReadingHistoryAudioUri,
  resolveFollowReadingHistoryAudioUri,
} from '@/storage/followReadingHistory';
import { useAppToast } from '@/ui/layers/AppToast';
import { isPodcastCueSegmentOver } from '../podcasts/podcastCues';
import {
  type FollowReadingOriginalPlayback,
  resolveFollowReadingOriginalPlayback,
} from './resolveFollowReadingOriginalPlayback';

/** The speaker, or the learner. */
export type FollowReadingVoice = 'original' | 'recording';

type Choice = { record: FollowReadingHistoryRecord; voice: FollowReadingVoice };
type Playback = Choice & FollowReadingOriginalPlayback;

const FAILURES = {
  original: '暂时无法获取这条跟读对应的原文音频，请稍后重试。',
  recording: '本地录音可能已损坏或被系统移除，请删除该记录后重新跟读。',
};

/** Plays one voice of one recorded sentence at a time. */
export function useFollowReadingPlayback() {
  const { accessToken } = useAsker();
  const { showToast } = useAppToast();
  const [playback, setPlayback] = useState<Playback | null>(null);
  const { isPlaying, isLoading, currentTime, errorMessage, playFrom, pause } = useCommonAudioPlayer({
    tracks: playback ? [playback.track] : [],
    autoAdvanceEnabled: false,
    playlistEnabled: false,
    // Often enough to stop before the next sentence of an episode.
    statusUpdateIntervalMs: 50,
  });

  const search = useMutation({
    // The learner's own voice needs no server.
    networkMode: 'always',
    meta: { suppressGlobalError: true },
    onMutate: () => setPlayback(null),
    mutationFn: async ({ record, voice }: Choice): Promise<Playback> => ({
      record,
      voice,
      ...(voice === 'original'
        ? await resolveFollowReadingOriginalPlayback(record, accessToken)
        : { track: await findRecording(record) }),
    }),
  });
  /** Nothing more is heard of a search that was reset, or whose page has closed. */
  const find = (choice: Choice) =>
    search.mutate(choice, {
      onSuccess: setPlayback,
      onError(failure) {
        if (!isToldElsewhere(failure)) showToast(FAILURES[choice.voice], { tone: 'error' });
      },
    });

  const startedAtMs = useRef(0);
  async function start({ cue }: Playback) {
    startedAtMs.current = Date.now();
    await playFrom((cue?.startMs ?? 0) / 1000);
  }
  const begin = useEffectEvent(start);
  useEffect(() => {
    if (!playback) return;
    void begin(playback);
    const { voice, track } = playback;
    return voice === 'recording' ? () => releaseFollowReadingHistoryAudioUri(track.sourceUri) : undefined;
  }, [playback]);

  const cue = playback?.cue;
  useEffect(() => {
    if (!cue || !isPlaying) return;
    const segment = { ...cue, requestedAtMs: startedAtMs.current };
    if (isPodcastCueSegmentOver(segment, currentTime * 1000, Date.now())) void pause();
  }, [cue, isPlaying, currentTime, pause]);

  const isCurrent = ({ record, voice }: Choice) =>
    playback?.record.id === record.id && playback.voice === voice;
  const isSought = ({ record, voice }: Choice) =>
    search.isPending && search.variables.record.id === record.id && search.variables.voice === voice;

  /** All sound, or that of one record. */
  function stop(recordId?: string) {
    const isMeant = (choice?: Choice | null) => recordId === undefined || choice?.record.id === recordId;
    if (isMeant(search.variables)) search.reset();
    if (isMeant(playback)) setPlayback(null);
  }
  // The next page has no button for it.
  useLeaving(() => stop());

  return {
    /** Nothing else can be chosen meanwhile. */
    isSearching: search.isPending,
    describe: (choice: Choice) => ({
      isPlaying: isCurrent(choice) && isPlaying,
      isLoading: isSought(choice) || (isCurrent(choice) && isLoading),
    }),
    getErrorMessage: (recordId: string) => (playback?.record.id === recordId ? errorMessage : null),
    /** Another press pauses, the next one begins the sentence anew. */
    async toggle(choice: Choice) {
      if (!playback || !isCurrent(choice)) return find(choice);
      await (isPlaying ? pause() : start(playback));
    },
    stop,
  };
}

async function findRecording({ userId, id }: FollowReadingHistoryRecord): Promise<CommonAudioFileTrack> {
  const sourceUri = await resolveFollowReadingHistoryAudioUri({ userId, id });
  return { id: 'recording', kind: 'audio', title: '我的跟读', sourceUri };
}
