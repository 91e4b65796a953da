/*
 * Draws the letter slots of a dictation answer in rows. The word gives the length of each row, the
 * measured width gives the size of a slot, and the caller supplies the letters and their looks.
 * Slots are counted through all rows, so one index serves both letters and getLook.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing } from '@/ui/designTokens';
import type { VocabStudyItem } from '../../vocabRecords';
import { getDictationAnswerSlotLayout, getDictationRowLengths } from './dictationRules';

/** "active" waits for the next letter, "rejected" has refused one. */
type SlotLook = 'active' | 'rejected' | 'correct' | 'incorrect' | undefined;

type AnswerSlotsProps = {
  word: VocabStudyItem;
  /** What stands in them, from the first one on. */
  letters: string[];
  /**
   * Gets the index within the whole answer, not within the row; undefined leaves the slot plain.
   */
  getLook: (index: number) => SlotLook;
};

/** A slot for each letter of the answer, as large as the width allows. */
export function AnswerSlots({ word, letters, getLook }: AnswerSlotsProps) {
  // Stays 0 until onLayout reports the real width, which renders the slots again in their proper
  // size.
  const [width, setWidth] = useState(0);
  const rowLengths = getDictationRowLengths(word);
  // The longest row sets the size for all: rows of 5 and 3 letters are both laid out for 5, so
  // their slots match.
  const { gap, fontSize, lineHeight, ...slot } = getDictationAnswerSlotLayout(Math.max(...rowLengths), width);

  // Hidden from screen readers, so whoever uses the slots has to put the answer into a label
  // around them.
  return (
    <View aria-hidden onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.rows}>
      {rowLengths.map((length, row) => {
        // With rows of 3 and 4 letters, the second starts at 3 and holds the indexes 3 to 6.
        const start = rowLengths.slice(0, row).reduce((sum, before) => sum + before, 0);
        return (
          <View key={start} style={[styles.row, { gap }]}>
            {Array.from({ length }, (_, place) => start + place).map((index) => {
              const look = getLook(index);
              // Where there is no letter yet, letters[index] is undefined and the slot stays empty
              // but keeps its place.
              return (
                <View key={index} style={[styles.slot, slot, look && styles[look]]}>
                  <Text
                    allowFontScaling={false}
                    style={[styles.letter, { fontSize, lineHeight }, look && letterStyles[look]]}
                  >
                    {letters[index]}
                  </Text>
                </View>
              );
            })}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.group },
  row: { flexDirection: 'row', justifyContent: 'center' },
  slot: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderWidth: 1,
  },
  active: { backgroundColor: colors.foam, borderColor: colors.greenQuiet },
  rejected: { backgroundColor: colors.dangerWash, borderColor: colors.danger, borderWidth: 2 },
  correct: { backgroundColor: colors.greenMist, borderColor: colors.greenQuiet },
  incorrect: { backgroundColor: colors.dangerWash, borderColor: colors.danger },
  letter: { color: colors.greenHouse, fontWeight: '700' },
});

/**
 * The empty entries are needed because a look is used as a key here: each look must have one.
 */
const letterStyles = StyleSheet.create({
  active: {},
  rejected: {},
  correct: { color: colors.greenQuiet },
  incorrect: { color: colors.danger },
});
