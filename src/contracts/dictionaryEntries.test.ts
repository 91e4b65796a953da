/*
 * Checks which queries may become a dictionary entry: single Russian words, also with hyphen,
 * stress mark or outer blanks, but no phrases or Latin look-alikes.
 */
import { isGeneratableRussianWordQuery } from '@/contracts';

test.each([
  { query: ' До\u0301м ', expected: true },
  { query: 'Кто-нибудь', expected: true },
  { query: 'ёж', expected: true },
  { query: 'белый дом', expected: false },
  { query: 'дом-', expected: false },
  { query: 'дoм', expected: false, because: 'its o is Latin' },
  { query: '', expected: false },
])('an entry can be made for "$query": $expected', ({ query, expected }) => {
  expect(isGeneratableRussianWordQuery(query)).toBe(expected);
});
