import Check from 'lucide-react-native/icons/check';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ExamPaperPracticeCategoryKey } from '@/contracts';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import type { ExamPaperPracticeCategorySummary } from './examPaperRecords';
import { examPaperPracticeCounts, getPracticeCategoryLabel } from './practiceUnits';

type PracticeCategoryListProps = {
  summaries: ExamPaperPracticeCategorySummary[];
  /** The paper is in the learner's bank: one category can be chosen. */
  isOpen: boolean;
  chosenKey: ExamPaperPracticeCategoryKey | undefined;
  onChoose: (key: ExamPaperPracticeCategoryKey) => void;
};

/** What can be practised of a paper. */
export function PracticeCategoryList({ summaries, isOpen, chosenKey, onChoose }: PracticeCategoryListProps) {
  if (summaries.length === 0) return <Text style={styles.empty}>当前试卷没有可练习题类。</Text>;
  return (
    <View role={isOpen ? 'radiogroup' : 'list'} aria-label="题类与数量" style={styles.card}>
      {summaries.map((summary, place) => (
        <CategoryRow
          key={summary.key}
          summary={summary}
          isOpen={isOpen}
          isChosen={summary.key === chosenKey}
          isFirst={place === 0}
          onPress={() => onChoose(summary.key)}
        />
      ))}
    </View>
  );
}

type CategoryRowProps = {
  summary: ExamPaperPracticeCategorySummary;
  isOpen: boolean;
  isChosen: boolean;
  isFirst: boolean;
  onPress: () => void;
};

function CategoryRow({ summary, isOpen, isChosen, isFirst, onPress }: CategoryRowProps) {
  const { key, category } = summary;
  const label = summary.label || getPracticeCategoryLabel({ category, practiceCategoryKey: key });
  const count = `${examPaperPracticeCounts(summary).total} 题`;
  return (
    <Pressable
      role={isOpen ? 'radio' : 'listitem'}
      aria-label={`${label}，${count}`}
      aria-checked={isOpen ? isChosen : undefined}
      disabled={!isOpen}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        !isFirst && styles.laterRow,
        isChosen && styles.chosenRow,
        !isOpen && styles.closedRow,
        pressed && styles.pressed,
      ]}
    >
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.count}>{count}</Text>
      {isChosen ? (
        <View style={styles.check}>
          <Icon glyph={Check} size={14} strokeWidth={3} color={colors.foam} />
        </View>
      ) : (
        isOpen && <Icon glyph={ChevronRight} size={MARK_SIZE} color={colors.espressoSoft} />
      )}
    </Pressable>
  );
}

const MARK_SIZE = 20;

const styles = StyleSheet.create({
  empty: { ...typography.body, color: colors.espressoSoft },
  card: { ...cardFrame, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 52,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
  },
  laterRow: { borderTopColor: colors.clayLine, borderTopWidth: StyleSheet.hairlineWidth },
  chosenRow: { backgroundColor: colors.greenMist },
  closedRow: { opacity: 0.58 },
  pressed: pressedLooks.faded,
  label: { ...typography.cardTitle, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  count: { ...typography.label, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  check: {
    alignItems: 'center',
    justifyContent: 'center',
    width: MARK_SIZE,
    height: MARK_SIZE,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.full,
  },
});
