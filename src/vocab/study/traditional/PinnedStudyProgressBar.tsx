/*
 * Draws label, count, bar and percentage in one row, all from a single getStudyProgress result, so
 * that the figures and the bar agree.
 */
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { ProgressBar } from '@/ui/ProgressBar';
import { getStudyProgress } from '../studyProgress';

/** Stands in for the progress card while that is out of sight, over the list: nothing moves under the finger. */
export function PinnedStudyProgressBar({ current, total }: { current: number; total: number }) {
  // Both figures are capped: 12 of 10 shows as 10/10 and 100%, and a total of 0 as 0/0 and 0%.
  const { countText, percent } = getStudyProgress(current, total);
  return (
    <View style={styles.place}>
      <View style={styles.bar}>
        <Text style={styles.label}>学习进度</Text>
        <Text style={styles.figure}>{countText}</Text>
        <ProgressBar percent={percent} style={styles.track} />
        <Text style={styles.figure}>{percent}%</Text>
      </View>
    </View>
  );
}

/**
 * The place takes no height, so the bar hangs out of it over what follows, and zIndex keeps it on
 * top. Digits of equal width keep the track from changing length when one digit replaces another.
 */
const styles = StyleSheet.create({
  place: { zIndex: 1, height: 0 },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 40,
    paddingHorizontal: spacing.page,
    backgroundColor: colors.foam,
    borderBottomColor: colors.clayLine,
    borderBottomWidth: 1,
  },
  label: { ...typography.label, color: colors.greenHouse, fontWeight: '600' },
  figure: {
    ...typography.label,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '700',
  },
  track: { flex: 1 },
});
