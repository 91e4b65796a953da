/** Whether a call failed because its caller cancelled it. */
export function isAbortError(failure: unknown): boolean {
  return (failure as { name?: unknown } | null | undefined)?.name === 'AbortError';
}

/**
 * A cancelled request fails in a browser with its signal's reason, on a phone like a lost connection.
 * This gives both the browser's form, so that nobody takes a cancellation for a fault.
 */
export function unmaskAbort(failure: unknown, signal?: AbortSignal | null): unknown {
  if (!signal?.aborted) return failure;
  return signal.reason ?? new DOMException('The operation was aborted.', 'AbortError');
}

/**
 * Gives the task a signal that fires with the caller's and also when the time is up: a phone's requests have no
 * time limit of their own.
 */
export async function runWithDeadline<Result>(
  deadline: { timeoutMs: number; signal?: AbortSignal; createFailure: () => Error },
  task: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const { timeoutMs, signal, createFailure } = deadline;
  const work = new AbortController();
  const cancel = () => work.abort(signal?.reason);
  if (signal?.aborted) cancel();
  signal?.addEventListener('abort', cancel);

  let isTimeUp = false;
  const timer = setTimeout(() => {
    isTimeUp = true;
    work.abort();
  }, timeoutMs);

  try {
    return await task(work.signal);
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
