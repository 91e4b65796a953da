import { SYSTEM_MAINTENANCE_ERROR_CODE } from '@/contracts';
import { isAbortError } from '@/platform/network/abort';

/** The server has ended the session. The learner has been told already, so whoever meets it lets it pass. */
export class MobileAuthRequiredError extends Error {
  readonly status = 401;
  readonly code = 'auth-session-expired';

  constructor(message = '登录已失效，请重新登录。') {
    super(message);
  }
}

/**
 * Whether the learning server itself has said what became of a request. If not, it may have been carried out: tried
 * again, a write repeats its idempotency key. A server that breaks down over a request doesn't know either, nor does
 * a gateway; a refusal that is meant has a code, whatever its status. An ended session and a maintenance refuse
 * whatever is asked: afterwards the same request is as good as new.
 */
export function isAnswered(failure: unknown): boolean {
  if (failure instanceof MobileAuthRequiredError || isSystemMaintenanceApiError(failure)) return false;
  const { status, code } = (failure ?? {}) as { status?: number; code?: string };
  return status !== 0 && (status === undefined || status < 500 || code !== undefined);
}

/** Whatever client reports it: the maintenance modal tells the learner. */
export function isSystemMaintenanceApiError(error: unknown): boolean {
  return (
    typeof error === 'object' &&
    error !== null &&
    'code' in error &&
    error.code === SYSTEM_MAINTENANCE_ERROR_CODE
  );
}

/** The sign-in alert, the maintenance modal, and the learner who cancelled: all know already. */
export function isToldElsewhere(failure: unknown): boolean {
  return (
    failure instanceof MobileAuthRequiredError ||
    isSystemMaintenanceApiError(failure) ||
    isAbortError(failure)
  );
}

/**
 * What a failure says to people, if anything. What the server says is for them, in whatever language. Broken
 * connections and answers name themselves in English, and look-ups by their operation, all for developers.
 */
export function readLearnerMessage(failure: unknown): string | undefined {
  // Its dialog tells of a maintenance as long as that lasts; a page would go on telling of it.
  if (isSystemMaintenanceApiError(failure)) return undefined;
  const { message, status } = (failure ?? {}) as { message?: unknown; status?: unknown };
  if (typeof message !== 'string') return undefined;
  const isFromServer = typeof status === 'number' && status > 0 && !/^\w+_failed:\d+$/.test(message);
  return isFromServer || /\p{Script=Han}/u.test(message) ? message : undefined;
}
