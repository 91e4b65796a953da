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
