import * as v from 'valibot';
import { parseAnswer } from './answers';
import { createApiClient, MobileApiError } from './apiClient';
import {
  AccountDeletionResult,
  AuthSession,
  AuthUser,
  InvitedUserPage,
  type ProfilePatch,
  SocialSignInResult,
} from './authRecords';

export class MobileAuthApiError extends MobileApiError {}

const authApi = createApiClient({
  errorClass: MobileAuthApiError,
  noAnswerMessage: (url) => `无法连接 API 服务，请确认 npm start 已启动。当前请求地址：${url}`,
  refusalMessage: '账号请求失败，请稍后重试。',
});

const CurrentUser = v.object({ user: AuthUser });

/**
 * Account calls carry their token as a plain header: a refusal doesn't end the session by itself, since the
 * caller decides what it means.
 */
function buildLearnerHeaders(accessToken: string) {
  return { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` };
}

/** How the account came to be, for the server's statistics. */
export type RegistrationPlatform = 'android' | 'ios' | 'harmony' | 'unknown';

export function normalizeRegistrationPlatform(name: string): RegistrationPlatform {
  return name === 'android' || name === 'ios' || name === 'harmony' ? name : 'unknown';
}

/** What every sign-in sends: repeated under the same key, it signs in once. */
type SignInRequest = { idempotencyKey: string; deviceId: string };

type SocialSignInRequest = SignInRequest & {
  invitationCode?: string;
  registrationPlatform: RegistrationPlatform;
};

type AppleProof = { identityToken: string; authorizationCode: string; rawNonce: string };

export type WechatSignInRequest = SocialSignInRequest & { code: string };
export type AppleSignInRequest = SocialSignInRequest &
  AppleProof & { fullName: string | null; email: string | null };
export type InternalCodeSignInRequest = SignInRequest & { code: string };

export type AccountDeletionProof = { idempotencyKey: string } & (
  { provider: 'wechat'; code: string } | ({ provider: 'apple' } & AppleProof)
);
export function authorizeWechatLearner(body: WechatSignInRequest): Promise<SocialSignInResult> {
  return authApi.fetchJson('/auth/social/wechat/authorize', {
    method: 'POST',
    body,
    schema: SocialSignInResult,
  });
}

export function authorizeAppleLearner(body: AppleSignInRequest): Promise<SocialSignInResult> {
  return authApi.fetchJson('/auth/social/apple/authorize', {
    method: 'POST',
    body,
    schema: SocialSignInResult,
  });
}

/** The 16-character code that signs in alone. */
export function loginInternalCodeLearner(body: InternalCodeSignInRequest): Promise<AuthSession> {
  return authApi.fetchJson('/auth/internal-code/login', { method: 'POST', body, schema: AuthSession });
}

export async function logoutLearner(accessToken: string, signal?: AbortSignal): Promise<void> {
  await authApi.fetchAnswer('/auth/logout', {
    method: 'POST',
    headers: buildLearnerHeaders(accessToken),
    signal,
  });
}

export function fetchCurrentUser(accessToken: string, signal?: AbortSignal): Promise<{ user: AuthUser }> {
  return authApi.fetchJson('/auth/me', {
    headers: buildLearnerHeaders(accessToken),
    signal,
    schema: CurrentUser,
  });
}

export function updateCurrentUserProfile(
  accessToken: string,
  patch: ProfilePatch,
): Promise<{ user: AuthUser }> {
  return authApi.fetchJson('/auth/me', {
    method: 'PATCH',
    headers: buildLearnerHeaders(accessToken),
    body: patch,
    schema: CurrentUser,
  });
}

/** The learners who registered with this learner's invitation code. */
export function fetchInvitedUsers(
  accessToken: string,
  { cursor, limit }: { cursor?: string | null; limit?: number } = {},
  signal?: AbortSignal,
): Promise<InvitedUserPage> {
  return authApi.fetchJson('/auth/invitations', {
    query: { cursor: cursor || undefined, limit },
    headers: buildLearnerHeaders(accessToken),
    signal,
    schema: InvitedUserPage,
  });
}

export function reauthorizeAccountDeletion(
  accessToken: string,
  proof: AccountDeletionProof,
): Promise<{ deletionToken: string }> {
  return authApi.fetchJson('/auth/account-deletion/reauthorize', {
    method: 'POST',
    headers: buildLearnerHeaders(accessToken),
    body: proof,
    schema: v.object({ deletionToken: v.string() }),
  });
}

/** After a success the account is gone, whatever else the answer says. */
export async function confirmAccountDeletion(
  accessToken: string,
  request: { deletionToken: string; idempotencyKey: string },
): Promise<AccountDeletionResult> {
  const response = await authApi.fetchAnswer('/auth/account-deletion/confirm', {
    method: 'POST',
    headers: buildLearnerHeaders(accessToken),
    body: request,
  });
  const text = await response.text().catch(() => '');
  return parseAnswer(text, AccountDeletionResult) ?? { manualActions: [] };
}
