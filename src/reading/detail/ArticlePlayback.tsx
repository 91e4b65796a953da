/*
 * Joins the voice to the text: the player's track gives the active segment and word, which are
 * highlighted and kept in view. The same track supplies the sentence for follow-reading. Opening
 * the sheet pins that sentence and pauses the player, and from then on the sheet plays the
 * original through the same player.
 */
import { ScrollView, StyleSheet, View } from 'react-native';

import { CommonAudioPlayer } from '@/audio/CommonAudioPlayer';
import { wideColumn } from '@/ui/pageStyles';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import { FollowReadingEvaluationSheet } from '../followReading/FollowReadingEvaluationSheet';
import type { FollowReadingTarget } from '../followReading/followReadingRecords';
import type { ReadingSegmentation } from '../readingPlaybackBlocks';
import type { ArticleType, RussianNewsArticleDetail } from '../readingRecords';
import { ReadingRichTextRenderer } from '../richText/ReadingRichTextRenderer';
import { ArticleHeader } from './ArticleHeader';
import type { ArticleReaderProps } from './ArticleReader';
import { FollowReadingButton } from './FollowReadingButton';
import { useFollowReading } from './useFollowReading';
import { useLearningPlayer } from './useLearningPlayer';
import { useSpokenReadingWord } from './useSpokenReadingWord';
import { useSpokenSegmentInView } from './useSpokenSegmentInView';

type ArticlePlaybackProps = ArticleReaderProps & {
  segmentation: ReadingSegmentation;
  tracks: ReadingArticleTrack[];
};

/** The text, which follows the voice, and the player. */
export function ArticlePlayback({
  article,
  type,
  look,
  segmentation,
  tracks,
  onRefresh,
}: ArticlePlaybackProps) {
  const followReading = useFollowReading();
  // With the sheet open the player does not advance by itself, so it stays with the sentence the
  // learner is practising.
  const player = useLearningPlayer({ tracks, autoAdvanceEnabled: !followReading.isOpen }, onRefresh);

  // A track that has not been started is held too.
  const isTrackActive = !['idle', 'ended', 'error'].includes(player.status);
  // `activeTrack` alone is not enough, as it is also set before the start, after the end and after
  // a failure. In those states no segment is marked.
  const activeSegmentIndex = isTrackActive ? player.activeTrack?.segmentIndex : undefined;
  const activeWord = useSpokenReadingWord(type, player, isTrackActive, onRefresh);
  // The word is passed on only if it belongs to the active segment. With the voice in segment 4
  // and a word still of segment 3, the view follows the segment without a word.
  const { scrollViewProps, contentRef, onSegmentPlace } = useSpokenSegmentInView(
    activeSegmentIndex,
    activeWord?.segmentIndex === activeSegmentIndex ? activeWord?.wordIndex : undefined,
    look,
  );

  const { activeTrack, isPlaying, isLoading, play, playTrack, pause } = player;
  // What the button would open now; null unless a track is active, which disables the button and
  // brings up its hint.
  const currentTarget = isTrackActive && activeTrack ? buildTarget(type, article, activeTrack) : null;
  // The pinned sentence wins over the one being spoken. Closing does not clear it, so it stays
  // until the sheet is opened for another.
  const target = followReading.pinnedTarget ?? currentTarget;
  // The player may stand on another track than the pinned one, so both the sheet's state and the
  // choice between resuming and starting depend on this.
  const isTargetActive = target !== null && target.trackId === activeTrack?.id;

  async function toggleOriginal() {
    if (!target) return;
    // A press while loading also pauses. Otherwise the sentence the player already stands on goes
    // on with `play`, and any other is started with `playTrack`: pinned to track b while the
    // player holds c, it starts b.
    if (isLoading || (isTargetActive && isPlaying)) await pause();
    else await (isTargetActive ? play() : playTrack(target.trackId));
  }

  // The title takes segment 0, so the text begins at 1; without a title it begins at 0. A wrong
  // start would shift highlights and translations by one segment.
  const hasTitle = article.title.trim() !== '';
  const spoken = { activeSegmentIndex, activeWord };
  return (
    <>
      <ScrollView {...scrollViewProps} tabIndex={0} showsVerticalScrollIndicator={false}>
        <View ref={contentRef} style={[styles.content, player.activeTrack && styles.aboveDock]}>
          <ArticleHeader
            article={article}
            type={type}
            look={look}
            onSegmentPlace={onSegmentPlace}
            {...spoken}
          />
          <ReadingRichTextRenderer
            content={article.contentJson}
            segmentation={segmentation}
            firstSegmentIndex={hasTitle ? 1 : 0}
            translationSegments={article.translationSegments}
            onSegmentPlace={onSegmentPlace}
            {...look}
            {...spoken}
          />
        </View>
      </ScrollView>
      <CommonAudioPlayer
        player={player}
        mode="bottomDock"
        progressMode="track"
        playerAction={
          <FollowReadingButton
            hint="请先播放一句再跟读"
            hasTarget={currentTarget !== null}
            disabled={isLoading}
            onPress={() => {
              // The button is disabled without a target; this also narrows the type for the call
              // below.
              if (!currentTarget) return;
              followReading.open(currentTarget);
              // The voice must not sound while the learner reads aloud. The sheet holds its own
              // target by now, so it does not depend on what the pause does to `currentTarget`.
              void pause();
            }}
          />
        }
      />
      <FollowReadingEvaluationSheet
        open={followReading.isOpen}
        activeTarget={target}
        isCueSegmentPlaybackActive={isTargetActive && isPlaying}
        isCueSegmentPlaybackPending={isLoading}
        cueSegmentPlaybackError={player.errorMessage}
        onPlayCueSegment={toggleOriginal}
        onClose={followReading.close}
      />
    </>
  );
}

/**
 * The hash is part of the id, so a sentence whose `sourceHash` changes becomes a new target:
 * segment 3 of article 12 with hash h1 gives `readingArticle:12:3:h1`. The track id is kept beside
 * it, for playing the original.
 */
function buildTarget(
  type: ArticleType,
  { id, translationSegments }: RussianNewsArticleDetail,
  { id: trackId, segmentIndex, sourceHash, sourceText }: ReadingArticleTrack,
): FollowReadingTarget {
  const targetType = type === 'article' ? 'readingArticle' : 'russianNewsArticle';
  // A segment without a translation still makes a target, with null for its Chinese text.
  const translation = translationSegments?.find((segment) => segment.segmentIndex === segmentIndex);
  return {
    id: [targetType, id, segmentIndex, sourceHash].join(':'),
    targetType,
    targetId: id,
    segmentIndex,
    sourceHash,
    russianText: sourceText,
    chineseText: translation?.translationText ?? null,
    trackId,
  };
}

/**
 * `aboveDock` comes later in the style list and replaces the bottom padding of 48 with 220 once
 * there is a track, so the last lines can be scrolled clear of the player lying over them.
 */
const styles = StyleSheet.create({
  content: {
    ...wideColumn,
    gap: 20,
    paddingHorizontal: 20,
    paddingTop: 24,
    paddingBottom: 48,
  },
  aboveDock: { paddingBottom: 220 },
});
