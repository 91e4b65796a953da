import { MobileApiError } from '@/session/apiClient';

const POLL_INTERVAL_MS = 1_000;
const POLL_WINDOW_MS = 60_000;

type Polling<Job> = {
  read: () => Promise<Job>;
  /** Of a minute each. */
  windows: number;
  /** One for each attempt to read, which it follows when that fails for a passing reason. */
  retryDelaysMs: readonly number[];
};

/** Asks for a job once a second until it has ended. Gives nothing when it is still running after the last window. */
export async function pollJob<Job extends { status?: string }>({
  read,
  windows,
  retryDelaysMs,
}: Polling<Job>): Promise<Job | undefined> {
  for (let window = 0; window < windows; window += 1) {
    const startedAt = Date.now();
    while (Date.now() - startedAt < POLL_WINDOW_MS) {
      await wait(POLL_INTERVAL_MS);
      const job = await readPatiently(read, retryDelaysMs);
      if (hasEnded(job)) return job;
    }
  }
  return undefined;
}

export function hasEnded({ status }: { status?: string }): boolean {
  return status === 'completed' || status === 'failed';
}

async function readPatiently<Job>(read: () => Promise<Job>, retryDelaysMs: readonly number[]): Promise<Job> {
  let lastFailure = {};
  for (const delayMs of retryDelaysMs) {
    try {
      return await read();
    } catch (failure) {
      if (!isPassing(failure)) throw failure;
      lastFailure = failure;
      if (delayMs > 0) await wait(delayMs);
    }
  }
  // With a code it would pass for a refusal of the job, which may go on: sent again, that must be known as the same.
  throw Object.assign(lastFailure, { code: undefined });
}

/** No answer, or a server in trouble. */
function isPassing(failure: unknown): failure is MobileApiError {
  return failure instanceof MobileApiError && (failure.status === 0 || failure.status >= 500);
}

const wait = (timeMs: number) => new Promise((resolve) => setTimeout(resolve, timeMs));
