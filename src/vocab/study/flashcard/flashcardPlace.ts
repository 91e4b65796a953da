import type { VocabStudyItem } from '../../vocabRecords';

/** Where the learner is in a lesson's cards. An index as large as the deck stands for its end. */
export type FlashcardStudyState =
  | { kind: 'empty' }
  | { kind: 'completed'; total: number }
  | { kind: 'active'; currentIndex: number; currentPosition: number; total: number; word: VocabStudyItem };

/** Right leads on, left leads back. */
export type FlashcardSwipeDirection = 'left' | 'right';

/** The card that the learner was on, else the first word to learn. Who has learned all begins anew. */
export function findInitialFlashcardIndex(words: VocabStudyItem[], savedCollectionItemId?: string): number {
  const savedIndex = words.findIndex(({ collectionItemId }) => collectionItemId === savedCollectionItemId);
  if (savedIndex >= 0) return savedIndex;
  return Math.max(
    0,
    words.findIndex(({ learned }) => !learned),
  );
}

export function getFlashcardStudyState(words: VocabStudyItem[], index: number): FlashcardStudyState {
  const total = words.length;
  const currentIndex = Math.max(0, index);
  const word = words[currentIndex];
  if (total === 0) return { kind: 'empty' };
  if (!word) return { kind: 'completed', total };
  return { kind: 'active', currentIndex, currentPosition: currentIndex + 1, total, word };
}

export function findPreviousFlashcardIndex(index: number): number {
  return Math.max(index - 1, 0);
}

export function findFlashcardSwipeTargetIndex(
  words: VocabStudyItem[],
  index: number,
  direction: FlashcardSwipeDirection,
): number {
  return direction === 'left' ? findPreviousFlashcardIndex(index) : Math.min(index + 1, words.length);
}
