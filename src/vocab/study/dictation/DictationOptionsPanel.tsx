/*
 * Lets the learner spell a word by pressing its shuffled letters. The order of the tiles is the
 * only state kept here; the picked ones belong to the parent, which hears of each press and passes
 * the new list back. Once the parent also passes a comparison, the slots are coloured and either
 * the definition or the correction appears.
 */
import Delete from 'lucide-react-native/icons/delete';
import Pointer from 'lucide-react-native/icons/pointer';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { describeSelection } from '@/ui/describeSelection';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { VocabStudyItem } from '../../vocabRecords';
import { AnswerSlots } from './AnswerSlots';
import { DictationDefinitionReveal } from './DictationDefinitionReveal';
import { DictationFeedbackPanel } from './DictationFeedbackPanel';
import {
  buildDictationLetterTiles,
  type DictationAnswerComparison,
  type DictationLetterTile,
  shuffleDictationLetterTiles,
} from './dictationRules';
import { StudyPanel } from './StudyPanel';

type DictationOptionsPanelProps = {
  word: VocabStudyItem;
  /** In the order in which the learner has picked them. */
  pickedTiles: DictationLetterTile[];
  /** Once the answer is marked. */
  comparison: DictationAnswerComparison | undefined;
  /** The word is known to be in the vocabulary book. */
  isKept: boolean;
  /**
   * Blocks the tiles and the delete button alike.
   */
  disabled: boolean;
  /**
   * Gets the tile and not just its letter, because the same letter can stand on several tiles.
   */
  onPick: (tile: DictationLetterTile) => void;
  /**
   * Takes no tile, since letters are taken back from the end; the parent decides which one that is
   * from its own list.
   */
  onDeleteLast: () => void;
};

/** The word is put together from its letters. Each word shuffles them once: give it a `key`. */
export function DictationOptionsPanel({
  word,
  pickedTiles,
  comparison,
  isKept,
  disabled,
  onPick,
  onDeleteLast,
}: DictationOptionsPanelProps) {
  // The function passed to useState runs on the first render alone. Shuffling during each render
  // would move the tiles after every pick. A new word without a new key would leave the old
  // letters standing.
  const [tiles] = useState(() => shuffleDictationLetterTiles(buildDictationLetterTiles(word)));

  // All slots share one look here: plain before marking, then wholly correct or wholly incorrect.
  // Which letters were wrong is shown by the feedback panel under the tiles. The label above the
  // slots speaks the picked letters, or says that there are none.
  return (
    <StudyPanel
      icon={Pointer}
      title="顺序拼写"
      accessory={
        <AppButton
          size="compact"
          tone="secondary"
          label="删除"
          leftIcon={<Icon glyph={Delete} size={16} color={colors.greenHouse} />}
          disabled={disabled || pickedTiles.length === 0}
          onPress={onDeleteLast}
        />
      }
    >
      <View
        accessible
        role="img"
        aria-label={`已选字母：${pickedTiles.map(({ text }) => text).join('') || '无'}`}
      >
        <AnswerSlots
          word={word}
          letters={pickedTiles.map(({ text }) => text)}
          getLook={() => comparison && (comparison.correct ? 'correct' : 'incorrect')}
        />
      </View>
      {comparison?.correct && <DictationDefinitionReveal word={word} />}
      <View style={styles.tiles}>
        {tiles.map((tile) => {
          // Compared by id, so that in "мама" picking one "м" leaves the other free to press.
          const isPicked = pickedTiles.some(({ id }) => id === tile.id);
          // A picked tile fades but keeps its place, so the rest don't shift between presses. Its
          // look comes after the disabled one in the list and wins, which keeps picked tiles
          // recognisable when the whole panel is disabled.
          return (
            <Pressable
              key={tile.id}
              role="button"
              aria-label={`选择字母 ${tile.text}`}
              {...describeSelection(isPicked)}
              disabled={disabled || isPicked}
              onPress={() => onPick(tile)}
              style={({ pressed }) => [
                styles.tile,
                disabled && styles.disabledTile,
                isPicked && styles.pickedTile,
                pressed && styles.pressed,
              ]}
            >
              <Text maxFontSizeMultiplier={1.3} style={[styles.letter, isPicked && styles.pickedLetter]}>
                {tile.text}
              </Text>
            </Pressable>
          );
        })}
      </View>
      {comparison && !comparison.correct && (
        <DictationFeedbackPanel word={word} comparison={comparison} isKept={isKept} />
      )}
    </StudyPanel>
  );
}

/**
 * The tiles have a fixed size of 46 by 46, which is why the letter limits its font scaling to 1.3.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.group },
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 46,
    height: 46,
    backgroundColor: colors.foam,
    borderColor: colors.greenQuiet,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  disabledTile: { borderColor: colors.clayLine },
  pickedTile: { backgroundColor: colors.ceramic, borderColor: colors.ceramic },
  pressed: pressedLooks.shrunk,
  letter: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: '700' },
  pickedLetter: { opacity: 0.3 },
});
