/*
 * Checks that the permitted error types depend on the target, given as text or as an object, and
 * that an unknown target is treated as a word.
 */
import { isContentCorrectionErrorTypeForTarget } from '@/contracts';

test.each([
  { target: 'examPaperGroup', errorType: 'other', expected: true },
  { target: 'examPaperGroup', errorType: 'stress', expected: false },
  { target: { type: 'dictionaryWord' }, errorType: 'options', expected: false },
  { target: { type: 'anythingElse' }, errorType: 'stress', expected: true },
])('$target may be reported for $errorType: $expected', ({ target, errorType, expected }) => {
  expect(isContentCorrectionErrorTypeForTarget(target, errorType)).toBe(expected);
});
