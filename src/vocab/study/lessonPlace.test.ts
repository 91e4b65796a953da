/*
 * Checks that a place taken in a lesson of four words is found again after one has left: by the
 * word's id first, and by the old index when the id is gone.
 */
import type { VocabStudyItem } from '../vocabRecords';
import { findPlacedIndex, placeAt } from './lessonPlace';

const buildLesson = (ids: string) =>
  [...ids].map((collectionItemId) => ({ collectionItemId }) as VocabStudyItem);

test.each([
  { index: 2, left: 'bcd', at: 1, because: 'a word before it has left' },
  { index: 1, left: 'acd', at: 1, because: 'it has left itself, and the next one stands there' },
  { index: 4, left: 'bcd', at: 4, because: 'the end stays the end' },
])('who was at $index of "abcd" is at $at of "$left": $because', ({ index, left, at }) => {
  expect(findPlacedIndex(buildLesson(left), placeAt(buildLesson('abcd'), index))).toBe(at);
});
