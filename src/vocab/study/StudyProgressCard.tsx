/*
 * Shows how far a study has come as one card: a small bar glyph, the title with a count, and a
 * ring with the percentage. `getStudyProgress` turns `current` and `total` into the ring's
 * fraction, the percent and the count text, so the figures on the card come from one calculation.
 * The card holds no state.
 */
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import { ProgressRing } from '@/ui/ProgressRing';
import { getStudyProgress } from './studyProgress';

type StudyProgressCardProps = { current: number; total: number; title?: string; isCompact?: boolean };

/**
 * Used for both the ring and the box around it, so that the percentage is laid out within the same
 * 52 points.
 */
const RING_SIZE = 52;
/**
 * Heights must differ, since each also serves as its bar's React key.
 */
const BARS = [
  { height: 12, opacity: 0.82 },
  { height: 18, opacity: 0.9 },
  { height: 24, opacity: 0.98 },
];

export function StudyProgressCard({ current, total, title = '学习进度', isCompact }: StudyProgressCardProps) {
  const { fraction, percent, countText } = getStudyProgress(current, total);

  return (
    <View
      accessible
      aria-label={`${title} ${countText}`}
      style={[styles.card, isCompact && styles.compactCard]}
    >
      <View style={styles.glyph}>
        {BARS.map((bar) => (
          <View key={bar.height} style={[styles.bar, bar]} />
        ))}
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.count}>{countText}</Text>
      </View>
      <View style={styles.ring}>
        <ProgressRing
          size={RING_SIZE}
          strokeWidth={5}
          progress={fraction}
          color={colors.greenQuiet}
          trackColor={colors.ceramic}
        />
        <Text maxFontSizeMultiplier={1.2} style={styles.percent}>
          {percent}%
        </Text>
      </View>
    </View>
  );
}

/**
 * The glyph's 44 points less 10 of bottom padding leave 34 for the bars, so the tallest, 24, has
 * 10 free above it as well. `cardFrame` comes last in `card`, so its values win where both set
 * one.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  compactCard: { paddingVertical: spacing.inline },
  glyph: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'center',
    gap: 4,
    width: 44,
    height: 44,
    paddingBottom: 10,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.control,
  },
  bar: { width: 5, backgroundColor: colors.foam, borderRadius: 2 },
  texts: { flex: 1, gap: 2 },
  title: { ...typography.label, color: colors.espressoSoft, fontWeight: '600' },
  count: {
    ...typography.pageTitle,
    color: colors.greenHouse,
    fontVariant: ['tabular-nums'],
    fontWeight: '800',
  },
  ring: { alignItems: 'center', justifyContent: 'center', width: RING_SIZE, height: RING_SIZE },
  percent: { color: colors.greenHouse, fontSize: 12, fontVariant: ['tabular-nums'], fontWeight: '800' },
});
