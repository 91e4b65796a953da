import Plus from 'lucide-react-native/icons/plus';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, Text } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { CatalogBookRow } from '@/ui/books/CatalogBookRow';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { ExamPaperSummary } from './examPaperRecords';

type QuestionBankCardProps = {
  paper: ExamPaperSummary;
  itemIndex: number;
  itemCount: number;
  /** Some paper is being added or removed. */
  isBankBusy: boolean;
  onOpen: () => void;
  onPressBank: () => void;
};

/** A paper of the catalogue: what it is, and the way into the learner's bank or out of it. */
export function QuestionBankCard({
  paper,
  isBankBusy,
  onOpen,
  onPressBank,
  ...place
}: QuestionBankCardProps) {
  const { id, title, description, questionCount, selected } = paper;
  const label = selected ? '移除' : '添加';
  return (
    <CatalogBookRow
      {...place}
      kind="question"
      seed={id}
      title={title}
      count={questionCount}
      countUnit="题"
      accessibilityLabel={`查看题库“${title}”`}
      onPress={onOpen}
      action={
        <AppButton
          size="compact"
          label={label}
          accessibilityLabel={`${label}题库“${title}”`}
          tone={selected ? 'light' : 'secondary'}
          disabled={isBankBusy}
          leftIcon={
            <Icon
              glyph={selected ? Trash2 : Plus}
              size={16}
              color={selected ? colors.danger : colors.greenQuiet}
            />
          }
          onPress={onPressBank}
          style={styles.bank}
          textStyle={selected && styles.removeLabel}
        />
      }
    >
      <Text style={styles.count}>{`${questionCount} 题`}</Text>
      <Text numberOfLines={2} style={styles.description}>
        {description || '暂无简介'}
      </Text>
    </CatalogBookRow>
  );
}

const styles = StyleSheet.create({
  count: { ...typography.meta, color: colors.greenQuiet, fontVariant: ['tabular-nums'], fontWeight: '600' },
  description: { ...typography.meta, color: colors.espressoSoft },
  bank: { gap: spacing.inline, minWidth: 72, paddingHorizontal: 10 },
  removeLabel: { color: colors.danger },
});
