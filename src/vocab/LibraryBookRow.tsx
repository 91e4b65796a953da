import CircleCheck from 'lucide-react-native/icons/circle-check';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { BookRow } from '@/ui/BookRow';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ProgressBar } from '@/ui/ProgressBar';
import type { VocabBook } from './vocabRecords';
import { getLearnedPercent } from './wordbooks';

type LibraryBookRowProps = {
  book: VocabBook;
  isSelected: boolean;
  /** The learner may choose one more. */
  canAdd: boolean;
  isAdding: boolean;
  /** The rows of one list form one card. */
  isFirst: boolean;
  isLast: boolean;
  onAdd: () => void;
  onOpen: () => void;
};

/** A wordbook of the catalogue: what it is, and the way onto the learner's own list. */
export function LibraryBookRow({
  book,
  isSelected,
  canAdd,
  isAdding,
  isFirst,
  isLast,
  onAdd,
  onOpen,
}: LibraryBookRowProps) {
  const { id, title, coverImageUrl, totalWords, tags } = book;
  const summary = [...tags.map(({ name }) => name), `${totalWords} 个词条`].join(' · ');
  const percent = getLearnedPercent(book);
  const label = isSelected ? '已添加' : canAdd ? '添加' : '名额已满';
  const isMuted = isSelected || !canAdd;

  return (
    <View style={[styles.row, isFirst && styles.firstRow, isLast && styles.lastRow]}>
      <BookRow
        kind="wordbook"
        seed={id}
        title={title}
        count={totalWords}
        countUnit="词"
        imageUri={coverImageUrl}
        accessibilityLabel={`${title}，${summary}`}
        onPress={onOpen}
        style={styles.book}
      >
        <Text style={styles.summary}>{summary}</Text>
        {isSelected && (
          <View style={styles.progress}>
            <ProgressBar percent={percent} height={4} style={styles.bar} />
            <Text style={styles.percent}>{percent}%</Text>
          </View>
        )}
      </BookRow>
      <AppButton
        size="compact"
        label={label}
        accessibilityLabel={`${label}“${title}”`}
        tone={isMuted ? 'light' : 'secondary'}
        // A full list explains itself at a press.
        disabled={isSelected}
        loading={isAdding}
        leftIcon={
          <Icon
            glyph={isSelected ? CircleCheck : Plus}
            size={16}
            color={isMuted ? colors.espressoSoft : colors.greenQuiet}
          />
        }
        onPress={onAdd}
        style={styles.add}
        textStyle={isMuted && styles.mutedLabel}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    padding: spacing.card,
    backgroundColor: colors.foam,
    borderBottomColor: colors.clayLine,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  firstRow: { borderTopLeftRadius: radii.card, borderTopRightRadius: radii.card },
  lastRow: {
    borderBottomLeftRadius: radii.card,
    borderBottomRightRadius: radii.card,
    borderBottomWidth: 0,
  },
  book: { flex: 1 },
  summary: { ...typography.meta, color: colors.espressoSoft },
  progress: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  bar: { flex: 1 },
  percent: { ...typography.meta, color: colors.greenQuiet, fontVariant: ['tabular-nums'] },
  add: { gap: spacing.inline, minWidth: 72, paddingHorizontal: 10 },
  mutedLabel: { color: colors.espressoSoft },
});
