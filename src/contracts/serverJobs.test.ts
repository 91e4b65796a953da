/*
 * Runs the recovery decision with a limit of three attempts, where a failed job is given up at
 * three but preserved at two, and an active one is preserved even at three.
 */
import { decideWorkerRecovery } from '@/contracts';

test.each([
  { state: 'missing', attemptsMade: 0, decision: 'requeue' },
  { state: 'completed', attemptsMade: 1, decision: 'reconcile_output' },
  { state: 'failed', attemptsMade: 3, decision: 'fail' },
  { state: 'failed', attemptsMade: 2, decision: 'preserve' },
  { state: 'active', attemptsMade: 3, decision: 'preserve' },
])('a $state job after $attemptsMade of 3 attempts: $decision', ({ decision, ...job }) => {
  expect(decideWorkerRecovery({ ...job, maxAttempts: 3 })).toBe(decision);
});
