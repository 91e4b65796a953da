/*
 * Holds the place of an episode while it loads, with a card of titles and pills, a bar, and pairs
 * of text lines in fixed sizes. It takes no props and keeps no state, so it can be drawn before
 * anything about the episode is known.
 */
import { StyleSheet, View } from 'react-native';

import { radii, spacing } from '@/ui/designTokens';
import { cardFrame, wideColumn } from '@/ui/pageStyles';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';

/** Of the lines of an episode: the first is the one that is heard. */
const LINES = [
  { height: 24, width: '88%', translationWidth: '58%' },
  { height: 18, width: '88%', translationWidth: '74%' },
  { height: 18, width: '66%', translationWidth: '58%' },
  { height: 18, width: '88%', translationWidth: '58%' },
] as const;

/**
 * The three pill widths double as React keys, so they must stay different from one another. The
 * text lines use their place instead, which is stable because the list is constant.
 */
export function PodcastDetailSkeleton() {
  // The accessible flag joins all blocks into one element, so a screen reader speaks the label
  // once and does not stop at each block.
  return (
    <View accessible aria-label="正在加载播客" style={styles.column}>
      <View style={styles.card}>
        <View style={styles.head}>
          <SkeletonBlock height={50} width={50} rounded={radii.full} />
          <View style={styles.titles}>
            <SkeletonBlock height={24} width="76%" />
            <SkeletonBlock height={16} width="52%" />
          </View>
        </View>
        <View style={styles.pills}>
          {[72, 96, 68].map((width) => (
            <SkeletonBlock key={width} height={26} width={width} rounded={radii.full} />
          ))}
        </View>
      </View>
      <SkeletonBlock height={52} rounded={radii.full} />
      <View style={styles.lines}>
        {LINES.map(({ height, width, translationWidth }, place) => (
          <View key={place} style={styles.line}>
            <SkeletonBlock height={height} width={width} />
            <SkeletonBlock height={16} width={translationWidth} />
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The titles take flex: 1, so their widths of 76% and 52% count from the room left beside the
 * circle, not from the whole card.
 */
const styles = StyleSheet.create({
  column: { ...wideColumn, gap: spacing.card, padding: spacing.page },
  card: { ...cardFrame, gap: spacing.card, padding: spacing.page },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  titles: { flex: 1, gap: spacing.group },
  pills: { flexDirection: 'row', gap: spacing.group },
  lines: { gap: spacing.major, padding: spacing.card },
  line: { gap: spacing.group },
});
