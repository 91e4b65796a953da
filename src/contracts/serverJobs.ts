export const HELLO_QUEUE_NAME = 'hello';
export const AI_PROVIDER_JOB_QUEUE_NAME = 'ai-provider-jobs';

/** Removes what the server keeps of a deleted account: one job looks for it, others remove it piece by piece. */
export const ACCOUNT_DELETION_CLEANUP_QUEUE_NAME = 'account-deletion-cleanup';
export const ACCOUNT_DELETION_CLEANUP_SCAN_JOB_NAME = 'scan';
export const ACCOUNT_DELETION_CLEANUP_ITEM_JOB_NAME = 'cleanup-item';

/** What a worker finds in its queue after a restart. */
type InterruptedJob = { state: string; attemptsMade: number; maxAttempts: number };

export type WorkerRecovery = 'requeue' | 'reconcile_output' | 'fail' | 'preserve';

/** What becomes of work that was under way when its worker stopped. */
export function decideWorkerRecovery({ state, attemptsMade, maxAttempts }: InterruptedJob): WorkerRecovery {
  if (state === 'missing') return 'requeue';
  if (state === 'completed') return 'reconcile_output';
  if (state === 'failed' && attemptsMade >= maxAttempts) return 'fail';
  return 'preserve';
}
