/*
 * Pins seeds to palettes, so that a change to the hash can't quietly recolour books.
 */
import { getBookCoverPalette } from './getBookCoverPalette';

// For "ab": 97 * 31 + 98 = 3105. The last seed hashes to -2147483648, whose absolute value leaves
// 2.
test.each([
  { seed: '', base: '#718793', because: 'nothing hashes to 0' },
  { seed: 'a', base: '#3E8A67', because: '97 leaves 1' },
  { seed: 'ab', base: '#718793', because: '3105 leaves 0' },
  {
    seed: 'polygenelubricants',
    base: '#B77B29',
    because: 'its hash is the lowest number, which has no positive twin',
  },
])('"$seed" gets $base: $because', ({ seed, base }) => {
  expect(getBookCoverPalette('question', seed).base).toBe(base);
});
