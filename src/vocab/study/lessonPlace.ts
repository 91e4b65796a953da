import type { VocabStudyItem } from '../vocabRecords';

/** Where in a lesson the learner is. An index as large as the lesson stands for its end. */
export type LessonPlace = { index: number; itemId: string | undefined };

export function placeAt(words: VocabStudyItem[], index: number): LessonPlace {
  return { index, itemId: words[index]?.collectionItemId };
}

/** Words may leave a lesson that is open, as favourites do: one that stays takes its learner along. */
export function findPlacedIndex(words: VocabStudyItem[], { index, itemId }: LessonPlace): number {
  if (itemId === undefined) return index;
  const movedTo = words.findIndex(({ collectionItemId }) => collectionItemId === itemId);
  return movedTo < 0 ? index : movedTo;
}
