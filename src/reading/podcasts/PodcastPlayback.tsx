/*
 * Plays an episode and keeps its text in step with the voice. The player's time, or the time
 * previewed during a seek, picks a cue; the last one heard is retained through gaps and feeds the
 * subtitles, the vocabulary, the player's header and the follow-reading target. A seek and the
 * opening of follow-reading both make the repetition forget its cue. The hooks for repetition,
 * word preview and history share the one player created here.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { CommonAudioPlayer } from '@/audio/CommonAudioPlayer';
import { AUDIO_SEEK_STEP_SECONDS } from '@/audio/playbackRules';
import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import { wideColumn } from '@/ui/pageStyles';
import { FollowReadingButton } from '../detail/FollowReadingButton';
import type { LearningDetailLook } from '../detail/LearningDetailFrame';
import { useFollowReading } from '../detail/useFollowReading';
import { useLearningPlayer } from '../detail/useLearningPlayer';
import { FollowReadingEvaluationSheet } from '../followReading/FollowReadingEvaluationSheet';
import type { FollowReadingTarget } from '../followReading/followReadingRecords';
import type { PodcastDetail, PodcastSubtitleCue } from '../readingRecords';
import {
  findActivePodcastCue,
  getCurrentCueVocabulary,
  type RetainedPodcastCue,
  retainActivePodcastCue,
} from './podcastCues';
import { PodcastPlaybackSegmentPreview } from './PodcastPlaybackSegmentPreview';
import { SubtitlePanel } from './SubtitlePanel';
import { useCueRepetition } from './useCueRepetition';
import { usePodcastHistory } from './usePodcastHistory';
import { useWordPreview } from './useWordPreview';
import { VocabularyPanel } from './VocabularyPanel';

/**
 * Below, only 'subtitles' is asked for by name: any other value shows the vocabulary.
 */
const TABS = [
  { label: '字幕', value: 'subtitles' },
  { label: '词汇', value: 'vocabulary' },
];

type PodcastPlaybackProps = {
  podcast: PodcastDetail;
  /** Its cues, with times in milliseconds. */
  cues: PodcastSubtitleCue[];
  track: CommonAudioFileTrack;
  look: LearningDetailLook;
  /** Asks for the episode again, for a fresh address of its audio. */
  onRefresh: () => Promise<unknown>;
};

/** An episode with its lines and study words, which follow the voice, and the player. */
export function PodcastPlayback({ podcast, cues, track, look, onRefresh }: PodcastPlaybackProps) {
  const [selectedTab, setSelectedTab] = useState('subtitles');
  const followReading = useFollowReading();
  // Often enough for a line to light up with its first word.
  const player = useLearningPlayer({ tracks: [track], statusUpdateIntervalMs: 50 }, onRefresh);
  // Repetition compares the player with the cues in milliseconds, so it must get the normalised
  // list and not podcast.subtitleCues.
  const repetition = useCueRepetition(player, cues);
  const openWord = useWordPreview(player);
  // The history gets the player's own time, not the previewed one, so a place that is only looked
  // at during a seek is not handed on as the preview.
  usePodcastHistory(podcast, player.currentTime, player.seekTo);

  // Holds seconds while a seek is previewed. Null means that there is no preview and the player's
  // time counts.
  const [previewSeconds, setPreviewSeconds] = useState<number | null>(null);
  // Only a change of this number matters: the subtitle panel compares it with the last one it saw
  // and turns following on again.
  const [autoFollowRequestKey, setAutoFollowRequestKey] = useState(0);
  // Null ends the preview and does nothing more. Each real position also drops the repetition and
  // raises the key, so the subtitles follow again even after the learner has scrolled away.
  function followSeek(seconds: number | null) {
    setPreviewSeconds(seconds);
    if (seconds === null) return;
    repetition.forget();
    setAutoFollowRequestKey((key) => key + 1);
  }

  // The operator is ?? and not ||, because a preview at 0 seconds is a real position. The player
  // counts in seconds and the cues in milliseconds: a preview of 12.5 looks for the cue at 12,500.
  const heardCue = findActivePodcastCue(cues, (previewSeconds ?? player.currentTime) * 1000);
  // The podcast's id is kept beside the cue, so that a cue retained from one episode is dropped as
  // soon as another id is asked for.
  const [retained, setRetained] = useState<RetainedPodcastCue>({ cue: null, sourceKey: podcast.id });
  const current = retainActivePodcastCue(retained, podcast.id, heardCue);
  // State is set while rendering, so React renders again at once and the children never draw the
  // old cue. This ends only because the same object comes back when nothing has changed, as in a
  // gap; a new object each time would loop without end.
  if (current !== retained) setRetained(current);
  const currentCue = current.cue;
  // A cue's index is its own number, while place is where it stands in the list, and the two may
  // differ. Without a cue nothing matches, and the -1 becomes null on the next line so that nobody
  // uses it as a position.
  const place = cues.findIndex(({ index }) => index === currentCue?.index);
  const currentPosition = place < 0 ? null : place;

  // Stays null until a cue has been heard, which is what tells the button that it has no target.
  const currentTarget = currentCue && buildTarget(podcast, currentCue, track.id);
  // A pinned target wins over the spoken cue, so the sheet keeps its sentence while other cues
  // become current.
  const target = followReading.pinnedTarget ?? currentTarget;

  return (
    <>
      <ScrollView showsVerticalScrollIndicator={false}>
        <View style={styles.content}>
          <GlassSegmentedControl items={TABS} selectedValue={selectedTab} onChange={setSelectedTab} />
          {selectedTab === 'subtitles' ? (
            <SubtitlePanel
              cues={cues}
              activeCueIndex={currentCue?.index ?? null}
              activeCuePosition={currentPosition}
              autoFollowRequestKey={autoFollowRequestKey}
              playbackRate={player.rate}
              showTranslations={look.showTranslations}
              textSize={look.textSize}
              textColor={look.textColor}
              fontFamily={look.fontFamily}
              onOpenWord={openWord}
            />
          ) : (
            <VocabularyPanel
              items={podcast.vocabularyItems}
              activeItems={getCurrentCueVocabulary(currentCue, podcast.vocabularyItems)}
              onOpenWord={openWord}
            />
          )}
        </View>
      </ScrollView>
      <CommonAudioPlayer
        player={player}
        mode="bottomDock"
        progressMode="time"
        recordPlacement="controlsStart"
        seekStepSeconds={AUDIO_SEEK_STEP_SECONDS}
        onSeekPreviewChange={followSeek}
        headerContent={
          <PodcastPlaybackSegmentPreview
            cue={currentCue}
            cuePosition={currentPosition}
            fallbackTitle={podcast.title}
            fallbackSubtitle={podcast.chineseTitle}
          />
        }
        playerAction={
          <FollowReadingButton
            hint="请先播放到字幕句子后再跟读"
            hasTarget={currentTarget !== null}
            disabled={player.isLoading}
            onPress={() => {
              if (!currentTarget) return;
              // The target was fixed when this render was made, so neither forgetting the
              // repetition nor the pause can change which sentence is opened. The pause is not
              // awaited.
              repetition.forget();
              followReading.open(currentTarget);
              void player.pause();
            }}
          />
        }
      />
      <FollowReadingEvaluationSheet
        open={followReading.isOpen}
        activeTarget={target}
        isCueSegmentPlaybackActive={repetition.isRepeating}
        isCueSegmentPlaybackPending={repetition.isPending}
        cueSegmentPlaybackError={player.errorMessage}
        onPlayCueSegment={async () => {
          // Toggles the sheet's sentence, not the spoken one: with cue 3 pinned and cue 5 current,
          // cue 3 is repeated.
          if (target) await repetition.toggle(target);
        }}
        onClose={followReading.close}
      />
    </>
  );
}

function buildTarget(
  { id }: PodcastDetail,
  { index, russianText, chineseText, startMs, endMs }: PodcastSubtitleCue,
  trackId: string,
): FollowReadingTarget {
  // The id joins podcast and cue number, so cue 4 of podcast p7 becomes podcast:p7:4 and cannot be
  // mixed up with cue 4 of another episode. A translation that is undefined becomes null.
  return {
    id: `podcast:${id}:${index}`,
    targetType: 'podcast',
    targetId: id,
    segmentIndex: index,
    sourceHash: null,
    russianText,
    chineseText: chineseText ?? null,
    startMs,
    endMs,
    trackId,
  };
}

/**
 * The deep bottom padding lets the last rows scroll up clear of the docked player.
 */
const styles = StyleSheet.create({
  content: { ...wideColumn, gap: 12, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 260 },
});
