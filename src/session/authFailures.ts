import type { ApiErrorBody } from './mobileApiFetch';
import { readLearnerMessage } from './requestErrors';

/** Why a sign-in did not happen. The code is for wording that depends on the way of signing in. */
export type AuthRejection = { message: string } & Pick<ApiErrorBody, 'code' | 'retryAfter'>;

const MESSAGES: Record<string, string> = {
  'account-disabled': '账号已被停用，请联系管理员。',
  'invitation-code-invalid': '邀请码不存在或已失效。',
  'internal-login-code-invalid': '邀请码不存在或已失效。',
  'internal-login-unavailable': '邀请码登录暂不可用。',
  'internal-login-rate-limited': '尝试过于频繁，请稍后再试。',
};

/** What a learner may know of a refused sign-in code. Everything else is the server's own affair. */
const CODES_TOLD_OF_SIGN_IN_CODES = ['internal-login-code-invalid', 'internal-login-rate-limited'];

/** With these the server ends a session. A 403 is about an account that is there. */
export function readRefusal(failure: unknown): 401 | 403 | undefined {
  const { status } = failure as { status?: number };
  return status === 401 || status === 403 ? status : undefined;
}

export function toMessage(failure: unknown): string {
  const { code = '' } = readParticulars(failure);
  return MESSAGES[code] || readLearnerMessage(failure) || '账号请求失败，请稍后重试。';
}

export function toSocialRejection(failure: unknown): AuthRejection {
  return { message: toMessage(failure), ...readParticulars(failure) };
}

export function toInternalCodeRejection(failure: unknown): AuthRejection {
  const particulars = readParticulars(failure);
  const isTold = CODES_TOLD_OF_SIGN_IN_CODES.includes(particulars.code ?? '');
  return { message: isTold ? toMessage(failure) : '邀请码暂时无法验证，请稍后再试。', ...particulars };
}

function readParticulars(failure: unknown): Pick<ApiErrorBody, 'code' | 'retryAfter'> {
  const { code, retryAfter } = (failure ?? {}) as ApiErrorBody;
  return { ...(code && { code }), ...(retryAfter && { retryAfter }) };
}
