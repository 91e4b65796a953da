import { useState } from 'react';

import type { VocabStudyItem } from '../../vocabRecords';
import {
  buildDictationLetterTiles,
  compareDictationAnswer,
  constrainDictationInput,
  type DictationAnswerMode,
  type DictationLetterTile,
  getDictationLetterSelectionText,
} from './dictationRules';

const startAnswer = (itemId: string, mode: DictationAnswerMode) => ({
  itemId,
  mode,
  typed: '',
  /** The slot that refused the last letter. */
  rejectedIndex: null as number | null,
  pickedTileIds: [] as string[],
});

/** What the learner has written of a word. Another word, or another way to answer, begins with nothing. */
export function useDictationAnswer(word: VocabStudyItem, mode: DictationAnswerMode) {
  const itemId = word.collectionItemId;
  const [answer, setAnswer] = useState(() => startAnswer(itemId, mode));
  if (answer.itemId !== itemId || answer.mode !== mode) setAnswer(startAnswer(itemId, mode));

  const { typed, rejectedIndex, pickedTileIds } = answer;
  const tiles = buildDictationLetterTiles(word);
  const expected = tiles.map(({ text }) => text).join('');
  /** Nothing is judged before it is complete. */
  const check = (text: string) =>
    tiles.length > 0 && [...text].length === tiles.length
      ? compareDictationAnswer(text, expected)
      : undefined;
  const checkPicked = (tileIds: string[]) => check(getDictationLetterSelectionText(tiles, tileIds));

  return {
    typed,
    rejectedIndex,
    pickedTiles: pickedTileIds.flatMap((id) => tiles.find((tile) => tile.id === id) ?? []),
    comparison: mode === 'spelling' ? check(typed) : checkPicked(pickedTileIds),
    type(text: string) {
      const { value, rejectedIndex: refused } = constrainDictationInput(text, expected);
      setAnswer({ ...answer, typed: value, rejectedIndex: refused });
    },
    /** Tells whether this has made the answer a wrong one. */
    pick({ id }: DictationLetterTile): boolean {
      const picked = [...pickedTileIds, id];
      setAnswer({ ...answer, pickedTileIds: picked });
      return checkPicked(picked)?.correct === false;
    },
    deleteLast: () => setAnswer({ ...answer, pickedTileIds: pickedTileIds.slice(0, -1) }),
    reset: () => setAnswer(startAnswer(itemId, mode)),
  };
}
