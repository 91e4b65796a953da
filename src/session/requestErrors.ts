import { SYSTEM_MAINTENANCE_ERROR_CODE } from '@/contracts';

/** The server has ended the session. The learner has been told already, so whoever meets it lets it pass. */
export class MobileAuthRequiredError extends Error {
  readonly status = 401;
  readonly code = 'auth-session-expired';

  constructor(message = '登录已失效，请重新登录。') {
    super(message);
  }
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

/** Whether a failure's message is for people. Lost connections and look-ups name themselves in English, for developers. */
export function isWrittenForLearners(message: unknown): message is string {
  return typeof message === 'string' && /\p{Script=Han}/u.test(message);
}
