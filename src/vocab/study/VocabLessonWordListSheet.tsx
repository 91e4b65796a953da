/*
 * Lists a lesson's words in a bottom sheet and lets the learner jump to one. Each word becomes a
 * `WordRow` that is given its 1-based position, its text, a definition and whether it is the
 * current one. A press closes the sheet through `onClose` and hands the word's 0-based index to
 * `onSelectWord`. The sheet keeps no state: the parent owns `visible` and `currentIndex`, and must
 * lower `visible` itself for the sheet to go away.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { vocabStudyDisplayWord } from '../studyItems';
import type { VocabStudyItem } from '../vocabRecords';

/**
 * A narrow pick, so callers can list words without having a whole study item. `stress` isn't read
 * here directly; it goes along to `vocabStudyDisplayWord`.
 */
export type ListedWord = Pick<
  VocabStudyItem,
  'collectionItemId' | 'displayWord' | 'stress' | 'definitionPreview'
>;

type VocabLessonWordListSheetProps = {
  visible: boolean;
  /**
   * Order matters: the index in this array is what `currentIndex` means and what `onSelectWord`
   * gets. `collectionItemId` must be unique in it, since it is the row's key.
   */
  words: readonly ListedWord[];
  /** −1 marks none. */
  currentIndex: number;
  /** "第 3 课", or what the whole source is called. */
  lessonLabel: string;
  onClose: () => void;
  /** Told after the sheet was asked to close, and never of the current word. */
  onSelectWord: (index: number) => void;
  showStress?: boolean;
};

export function VocabLessonWordListSheet({
  visible,
  words,
  currentIndex,
  lessonLabel,
  onClose,
  onSelectWord,
  showStress = false,
}: VocabLessonWordListSheetProps) {
  return (
    <AppBottomSheet label="本课单词" visible={visible} onClose={onClose} snapPoints={['90%']} contentFill>
      <View style={styles.header}>
        <Heading style={styles.title}>本课单词</Heading>
        <Text style={styles.summary}>{`${lessonLabel} · 共 ${words.length} 个`}</Text>
      </View>
      <View style={styles.rows}>
        {words.map((word, index) => (
          <WordRow
            key={word.collectionItemId}
            position={index + 1}
            text={showStress ? vocabStudyDisplayWord(word) : word.displayWord}
            definition={word.definitionPreview?.trim() || '暂无释义'}
            isCurrent={index === currentIndex}
            onPress={() => {
              onClose();
              // With the third word current, `currentIndex` is 2: pressing row 3 just closes the
              // sheet, while pressing row 5 closes it and then selects index 4.
              if (index !== currentIndex) onSelectWord(index);
            }}
          />
        ))}
      </View>
    </AppBottomSheet>
  );
}

type WordRowProps = {
  position: number;
  text: string;
  /**
   * Has text even for a word without a meaning: a missing or blank preview has become 暂无释义 before
   * it gets here.
   */
  definition: string;
  isCurrent: boolean;
  onPress: () => void;
};

/**
 * Screen readers hear the position and the word but not the definition, because an `aria-label`
 * replaces the texts inside.
 */
function WordRow({ position, text, definition, isCurrent, onPress }: WordRowProps) {
  return (
    <Pressable
      role="button"
      aria-label={`切换到第 ${position} 个单词：${text}`}
      {...describeSelection(isCurrent)}
      onPress={onPress}
      style={({ pressed }) => [styles.row, isCurrent && styles.currentRow, pressed && styles.pressed]}
    >
      <View style={[styles.position, isCurrent && styles.currentPosition]}>
        <Text maxFontSizeMultiplier={1.3} style={[styles.number, isCurrent && styles.currentNumber]}>
          {position}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.word}>
          {text}
        </Text>
        <Text numberOfLines={2} style={styles.definition}>
          {definition}
        </Text>
      </View>
      {isCurrent && <Text style={styles.currentMark}>当前</Text>}
    </Pressable>
  );
}

/**
 * `minWidth` lets the position grow into a pill for long numbers, while its height stays fixed,
 * hence the capped font scale. The `overflow: 'hidden'` of `currentMark` makes iOS clip the text's
 * background to the rounded corners.
 */
const styles = StyleSheet.create({
  header: { gap: 2, paddingHorizontal: spacing.inline, paddingBottom: spacing.card },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  summary: { ...typography.label, color: colors.espressoSoft },
  rows: { gap: spacing.group },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    minHeight: 60,
    padding: spacing.card,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  currentRow: { backgroundColor: colors.greenMist, borderColor: colors.greenQuiet },
  pressed: { opacity: 0.72, transform: [{ scale: 0.99 }] },
  position: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 32,
    height: 32,
    backgroundColor: colors.ceramic,
    borderRadius: radii.full,
  },
  currentPosition: { backgroundColor: colors.greenQuiet },
  number: { ...typography.label, color: colors.greenHouse, fontVariant: ['tabular-nums'], fontWeight: '700' },
  currentNumber: { color: colors.foam },
  texts: { flex: 1, gap: 2 },
  word: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  definition: { ...typography.label, color: colors.espressoSoft },
  currentMark: {
    ...typography.micro,
    overflow: 'hidden',
    paddingHorizontal: spacing.group,
    paddingVertical: 2,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.full,
    color: colors.foam,
    fontWeight: '600',
  },
});
