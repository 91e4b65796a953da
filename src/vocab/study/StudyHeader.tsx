/*
 * Shows a book's title, a percentage, the place as a count and a progress bar. getStudyProgress
 * turns current and total into the percentage behind the bar; a percent from the caller replaces
 * just the printed figure.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ProgressBar } from '@/ui/ProgressBar';
import { getStudyProgress } from './studyProgress';

type StudyHeaderProps = {
  bookTitle: string;
  current: number;
  total: number;
  /** Where the figure says more than the place in the lesson. */
  percent?: number;
};

/** A lesson that has begun never shows an empty bar. */
const MIN_BAR_PERCENT = 6;

export function StudyHeader({ bookTitle, current, total, percent }: StudyHeaderProps) {
  const progress = getStudyProgress(current, total);
  // The minimum applies to the bar alone: a progress of 3 draws 6, while the text still says 3%.
  // Because of ??, a caller's percent of 0 is printed as 0% and doesn't fall back to the lesson's
  // figure.
  return (
    <View style={styles.header}>
      <View style={styles.row}>
        <Icon glyph={BookOpen} size={18} color={colors.greenQuiet} />
        <Text numberOfLines={1} style={styles.title}>
          {bookTitle}
        </Text>
        <Text style={styles.percent}>{percent ?? progress.percent}%</Text>
        <Text style={styles.counter}>{`${current}/${total}`}</Text>
      </View>
      <ProgressBar percent={Math.max(MIN_BAR_PERCENT, progress.percent)} />
    </View>
  );
}

/**
 * Tabular figures have equal widths, so the row doesn't shift as digits change. flex: 1 makes the
 * title give way when space is short.
 */
const styles = StyleSheet.create({
  header: { gap: spacing.group },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { ...typography.cardTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  percent: { ...typography.label, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  counter: {
    ...typography.cardTitle,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '800',
  },
});
