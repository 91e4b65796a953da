/*
 * Checks which texts count as Russian: Latin names may stand beside Cyrillic letters, but not
 * alone, and Chinese is refused.
 */
import { isSupportedRussianDubbingText } from '@/contracts';

test.each([
  { text: ' Ё ', expected: true },
  { text: 'Это YouTube.', expected: true },
  { text: 'YouTube', expected: false },
  { text: 'Это 书.', expected: false },
  { text: ' ', expected: false },
])('"$text" can be dubbed: $expected', ({ text, expected }) => {
  expect(isSupportedRussianDubbingText(text)).toBe(expected);
});
