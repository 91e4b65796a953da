/*
 * Checks the order of the day's sentences by spelling it as a string of ids. The cases chain swaps
 * on one list, then hand a reordered list a new answer.
 */
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';
import { swapWithFirstSentence, takeDailySentences } from './dailySentenceOrder';

/**
 * One sentence for each character; the address tells which of two lists a sentence came from.
 */
const build = (ids: string, address = 'old') =>
  [...ids].map((id) => ({ id, audioPlaybackUrl: address }) as DailyFollowReadingSentence);
const spell = (sentences: DailyFollowReadingSentence[]) => sentences.map(({ id }) => id).join('');

test('a chosen sentence and the one on the card change places, again and again', () => {
  const once = swapWithFirstSentence(build('ABCD'), 'D');
  expect(spell(once)).toBe('DBCA');
  // D stands first by now, so B changes places with D and not with A.
  expect(spell(swapWithFirstSentence(once, 'B'))).toBe('BDCA');
  // Choosing the sentence that is first already leaves the order alone.
  expect(spell(swapWithFirstSentence(once, 'D'))).toBe('DBCA');
});

test.each([
  { answer: 'ABCD', expected: 'DBCA', because: 'only the addresses are new' },
  { answer: 'EFGD', expected: 'EFGD', because: 'another day has begun' },
  { answer: 'ABCDE', expected: 'ABCDE', because: 'there is one more' },
])('of $answer, $expected is shown: $because', ({ answer, expected }) => {
  const shown = takeDailySentences(build('DBCA'), build(answer, 'new'));
  expect(spell(shown)).toBe(expected);
  expect(shown[0]?.audioPlaybackUrl).toBe('new');
});
