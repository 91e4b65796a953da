/** The server has kept silent too long. That is no answer, and no cancelled request, of which nobody would be told. */
export class RequestTimeoutError extends Error {
  constructor() {
    super('The server has not answered in time');
  }
}

/** Whether a call failed because its caller cancelled it. */
export function isAbortError(failure: unknown): boolean {
  return (failure as { name?: unknown } | null | undefined)?.name === 'AbortError';
}

// A phone's signals forget why they fired: whoever ends something for a reason of its own notes that itself.
const createAbortError = () => new DOMException('The operation was aborted.', 'AbortError');

/**
 * A cancelled request fails on a phone like a lost connection. This gives it a form of its own, so that nobody takes
 * a cancellation for a fault.
 */
export function unmaskAbort(failure: unknown, signal?: AbortSignal | null): unknown {
  return signal?.aborted ? createAbortError() : failure;
}

/** Waits no longer than until the signal fires, even for what would never come to an end. */
export function failOnAbort<Result>(task: Promise<Result>, signal: AbortSignal): Promise<Result> {
  return new Promise((resolve, reject) => {
    const cancel = () => reject(createAbortError());
    if (signal.aborted) cancel();
    signal.addEventListener('abort', cancel);
    task.then(resolve, reject).finally(() => signal.removeEventListener('abort', cancel));
  });
}

/**
 * Gives the task a signal that fires with the caller's and also when the time is up: a phone's requests have no
 * time limit of their own. The task may ask for more time, counted from then on.
 */
export async function runWithDeadline<Result>(
  deadline: { timeoutMs: number; signal?: AbortSignal | null; createFailure?: () => Error },
  task: (signal: AbortSignal, prolong: (timeoutMs: number) => void) => Promise<Result>,
): Promise<Result> {
  const { timeoutMs, signal, createFailure = () => new RequestTimeoutError() } = deadline;
  const work = new AbortController();
  const cancel = () => work.abort();
  if (signal?.aborted) cancel();
  signal?.addEventListener('abort', cancel);

  let isTimeUp = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const prolong = (moreMs: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      isTimeUp = true;
      work.abort();
    }, moreMs);
  };
  prolong(timeoutMs);

  try {
    return await task(work.signal, prolong);
  } catch (failure) {
    throw isTimeUp && !signal?.aborted ? createFailure() : failure;
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', cancel);
  }
}

/** Fails with an AbortError, "aborted", as soon as the signal fires. */
export function waitFor(timeMs: number, signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const cancel = () => {
      clearTimeout(timer);
      reject(new DOMException('aborted', 'AbortError'));
    };
    const timer = setTimeout(() => {
      signal.removeEventListener('abort', cancel);
      resolve();
    }, timeMs);
    if (signal.aborted) cancel();
    else signal.addEventListener('abort', cancel);
  });
}
