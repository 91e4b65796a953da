import { ScrollView, StyleSheet, View } from 'react-native';

import { CommonAudioPlayer } from '@/audio/CommonAudioPlayer';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import type { ReadingSegmentation } from '../readingPlaybackBlocks';
import { ReadingRichTextRenderer } from '../richText/ReadingRichTextRenderer';
import { ArticleHeader } from './ArticleHeader';
import type { ArticleReaderProps } from './ArticleReader';
import { LEARNING_PLAYBACK_RATES } from './learningPlayback';
import { useRetryAfterAudioError } from './useRetryAfterAudioError';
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
  const player = useCommonAudioPlayer({
    tracks,
    playlistEnabled: false,
    playbackRates: LEARNING_PLAYBACK_RATES,
  });
  useRetryAfterAudioError(player, onRefresh);

  // A track that has not been started is held too.
  const isTrackActive = !['idle', 'ended', 'error'].includes(player.status);
  const activeSegmentIndex = isTrackActive ? player.activeTrack?.segmentIndex : undefined;
  const activeWord = useSpokenReadingWord(type, player, isTrackActive, onRefresh);
  const { scrollViewProps, contentRef, onSegmentView } = useSpokenSegmentInView(activeSegmentIndex);

  const hasTitle = article.title.trim() !== '';
  const spoken = { activeSegmentIndex, activeWord };
  return (
    <>
      <ScrollView {...scrollViewProps} showsVerticalScrollIndicator={false}>
        <View ref={contentRef} style={[styles.content, player.activeTrack && styles.aboveDock]}>
          <ArticleHeader
            article={article}
            type={type}
            look={look}
            onSegmentView={onSegmentView}
            {...spoken}
          />
          <ReadingRichTextRenderer
            content={article.contentJson}
            segmentation={segmentation}
            firstSegmentIndex={hasTitle ? 1 : 0}
            translationSegments={article.translationSegments}
            showTranslations={look.showTranslations}
            textColor={look.textColor}
            textSize={look.textSize}
            fontFamily={look.fontFamily}
            onSegmentView={onSegmentView}
            {...spoken}
          />
        </View>
      </ScrollView>
      <CommonAudioPlayer player={player} mode="bottomDock" progressMode="track" />
    </>
  );
}

const styles = StyleSheet.create({
  content: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 720,
    gap: 20,
    paddingHorizontal: 20,
    paddingTop: 24,
    paddingBottom: 48,
  },
  aboveDock: { paddingBottom: 220 },
});
