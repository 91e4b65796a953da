/*
 * Shows two single lines in the player's header: the number and Russian text of the current cue,
 * or the episode's titles while there is none.
 */
import { StyleSheet, Text, View } from 'react-native';

import { colors, typography } from '@/ui/designTokens';
import type { PodcastSubtitleCue } from '../readingRecords';
import { cleanPodcastSubtitleText } from './podcastCues';

type PodcastPlaybackSegmentPreviewProps = {
  cue: PodcastSubtitleCue | null;
  cuePosition: number | null;
  fallbackTitle: string;
  fallbackSubtitle: string;
};

/** Names on the player the line that is heard. */
export function PodcastPlaybackSegmentPreview({
  cue,
  cuePosition,
  fallbackTitle,
  fallbackSubtitle,
}: PodcastPlaybackSegmentPreviewProps) {
  // Positions count from 0 and readers from 1, so position 4 reads 段落 5. The cue's own index steps
  // in only when the position is null; position 0 is kept.
  const title = cue ? `段落 ${(cuePosition ?? cue.index) + 1}` : fallbackTitle.trim() || '播客';
  // If cleaning leaves nothing, the empty string is falsy and the subtitle is shown below as if
  // there were no cue.
  const line = cue && cleanPodcastSubtitleText(cue.russianText);
  return (
    <View>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <Text numberOfLines={1} style={styles.line}>
        {line || fallbackSubtitle.trim() || '准备播放'}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  line: { ...typography.meta, color: colors.espressoSoft },
});
