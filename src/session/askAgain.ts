import { isAbortError } from '@/platform/network/abort';

/** Asks once more when no answer came. Only for requests that may be carried out twice. */
export function askAgain<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  return ask().catch((failure: unknown) => {
    if (isLost(failure)) return ask();
    throw failure;
  });
}

/** The connection broke, or nobody answered in time: it says nothing of what was asked for. */
export function isLost(failure: unknown): boolean {
  return !(failure as { status?: number }).status && !isAbortError(failure);
}
