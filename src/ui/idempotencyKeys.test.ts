/*
 * Checks that a retried write reuses its key, while a new write after success, or after a reset,
 * gets another.
 */
import { createRetryableIdempotencyKeySession } from './idempotencyKeys';

test('a write keeps its key until it has succeeded', () => {
  const keys = createRetryableIdempotencyKeySession('vocab-favorite');
  const first = keys.getOrCreate('word:save');
  expect(first).toMatch(/^vocab-favorite:\d+:[0-9a-z]{1,8}$/);
  expect(keys.getOrCreate('word:save')).toBe(first);

  // A second action has its own key, which completing the first must leave alone.
  const removal = keys.getOrCreate('word:remove');
  expect(removal).not.toBe(first);

  keys.complete('word:save');
  expect(keys.getOrCreate('word:save')).not.toBe(first);
  expect(keys.getOrCreate('word:remove')).toBe(removal);

  keys.reset();
  expect(keys.getOrCreate('word:remove')).not.toBe(removal);
});
