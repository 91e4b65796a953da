import CircleCheck from 'lucide-react-native/icons/circle-check';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { CatalogBookRow } from '@/ui/books/CatalogBookRow';
import { colors, spacing, typography } from '@/ui/designTokens';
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
  itemIndex: number;
  itemCount: number;
  onAdd: () => void;
  onOpen: () => void;
};

/** A wordbook of the catalogue: what it is, and the way onto the learner's own list. */
export function LibraryBookRow({
  book,
  isSelected,
  canAdd,
  isAdding,
  onAdd,
  onOpen,
  ...place
}: LibraryBookRowProps) {
  const { id, title, coverImageUrl, totalWords, tags } = book;
  const summary = [...tags.map(({ name }) => name), `${totalWords} 个词条`].join(' · ');
  const percent = getLearnedPercent(book);
  const label = isSelected ? '已添加' : canAdd ? '添加' : '名额已满';
  const isMuted = isSelected || !canAdd;

  return (
    <CatalogBookRow
      {...place}
      kind="wordbook"
      seed={id}
      title={title}
      count={totalWords}
      countUnit="词"
      imageUri={coverImageUrl}
      accessibilityLabel={`${title}，${summary}`}
      onPress={onOpen}
      action={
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
      }
    >
      <Text style={styles.summary}>{summary}</Text>
      {isSelected && (
        <View style={styles.progress}>
          <ProgressBar percent={percent} height={4} style={styles.bar} />
          <Text style={styles.percent}>{percent}%</Text>
        </View>
      )}
    </CatalogBookRow>
  );
}

const styles = StyleSheet.create({
  summary: { ...typography.meta, color: colors.espressoSoft },
  progress: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  bar: { flex: 1 },
  percent: { ...typography.meta, color: colors.greenQuiet, fontVariant: ['tabular-nums'] },
  add: { gap: spacing.inline, minWidth: 72, paddingHorizontal: 10 },
  mutedLabel: { color: colors.espressoSoft },
});
