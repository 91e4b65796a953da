import type { VocabStudyItem } from '../../vocabRecords';
import {
  findFlashcardSwipeTargetIndex,
  findInitialFlashcardIndex,
  getFlashcardStudyState,
} from './flashcardPlace';

/** "Aba": three items, of which the one with a capital letter is learned. */
const buildDeck = (letters: string) =>
  [...letters].map((letter) => {
    const id = letter.toLowerCase();
    return { collectionItemId: id, learned: letter !== id } as VocabStudyItem;
  });

test.each([
  { deck: 'ABcd', saved: 'd', index: 3, because: 'the learner was there' },
  { deck: 'ABcd', saved: 'b', index: 1, because: 'a learned card is a place too' },
  { deck: 'ABcd', saved: 'x', index: 2, because: 'that word has left the lesson' },
  { deck: 'ABcd', saved: undefined, index: 2, because: 'it is the first to learn' },
  { deck: 'ABC', saved: undefined, index: 0, because: 'who has learned all begins anew' },
  { deck: '', saved: undefined, index: 0, because: 'there is no other' },
])('$deck, left at $saved, opens at $index: $because', ({ deck, saved, index }) => {
  expect(findInitialFlashcardIndex(buildDeck(deck), saved)).toBe(index);
});

test.each([
  { deck: 'abc', index: 0, direction: 'left', leadsTo: { kind: 'active', currentPosition: 1 } },
  { deck: 'abc', index: 1, direction: 'left', leadsTo: { kind: 'active', currentPosition: 1 } },
  { deck: 'abc', index: 1, direction: 'right', leadsTo: { kind: 'active', currentPosition: 3, total: 3 } },
  { deck: 'abc', index: 2, direction: 'right', leadsTo: { kind: 'completed', total: 3 } },
  { deck: 'abc', index: 3, direction: 'right', leadsTo: { kind: 'completed', total: 3 } },
  { deck: 'abc', index: 3, direction: 'left', leadsTo: { kind: 'active', currentPosition: 3 } },
  { deck: '', index: 0, direction: 'right', leadsTo: { kind: 'empty' } },
] as const)('a swipe to the $direction from $index of $deck', ({ deck, index, direction, leadsTo }) => {
  const words = buildDeck(deck);
  const target = findFlashcardSwipeTargetIndex(words, index, direction);
  expect(getFlashcardStudyState(words, target)).toMatchObject(leadsTo);
});
