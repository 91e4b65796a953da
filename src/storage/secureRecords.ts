import { isRecord } from '@/contracts';
import { createRandomId } from '@/platform/randomId';
import { secureStore } from '@/platform/storage/secureStore';

/** The learner is kept as the server describes him; only the id matters here. */
export type StoredSession = { accessToken: string; user?: { id: string } };

/** Names a deleted account whose local data is not yet fully removed, and any others that wait as well. */
export type AccountDeletionCleanupMarker = { userId: string; otherUserIds?: string[] };

/**
 * A learner has asked the server to delete the account. Its answer may have been lost. The token stands there once
 * the learner has signed out without knowing.
 */
export type AccountDeletionRequest = { userId: string; askedAt: number; accessToken?: string };

const DEVICE_TOKEN_KEY = 'brisvanel.deviceToken';
const ACCESS_TOKEN_KEY = 'brisvanel.auth.accessToken';
const USER_KEY = 'brisvanel.auth.user';
const CLEANUP_MARKER_KEY = 'brisvanel.accountDeletion.localCleanup';
const DELETION_REQUEST_KEY = 'brisvanel.accountDeletion.request';
const PRIVACY_CONSENT_KEY = 'brisvanel.privacyConsent.v1';
/** Written by early versions; nothing reads them any more. */
const LEGACY_SESSION_KEYS = ['brisvanel.auth.refreshToken', 'brisvanel.auth.lastAuthenticatedAt'];

export function readDeviceToken(): Promise<string | null> {
  return secureStore.getItem(DEVICE_TOKEN_KEY);
}

export function saveDeviceToken(token: string): Promise<void> {
  return secureStore.setItem(DEVICE_TOKEN_KEY, token);
}

export async function getOrCreateDeviceToken(): Promise<string> {
  const stored = await readDeviceToken();
  if (stored) return stored;
  const token = createRandomId();
  await saveDeviceToken(token);
  return token;
}

export function clearDeviceToken(): Promise<void> {
  return secureStore.deleteItem(DEVICE_TOKEN_KEY);
}

/** What stays does no harm. */
const forgetLegacySession = () => Promise.allSettled(LEGACY_SESSION_KEYS.map(secureStore.deleteItem));

export async function readAuthTokens(): Promise<{ accessToken: string | null }> {
  const accessToken = await secureStore.getItem(ACCESS_TOKEN_KEY);
  await forgetLegacySession();
  return { accessToken };
}

/** The learner as stored, in whatever form an earlier version left it; what names nobody is dropped. */
export async function readCachedAuthUser(): Promise<StoredSession['user'] | null> {
  const text = await secureStore.getItem(USER_KEY);
  if (!text) return null;
  const user = parseJson(text);
  if (isRecord(user) && typeof user.id === 'string') return { ...user, id: user.id };
  await secureStore.deleteItem(USER_KEY);
  return null;
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** A session without a user keeps the stored one. */
export async function saveAuthTokens({ accessToken, user }: StoredSession): Promise<void> {
  await Promise.all([
    secureStore.setItem(ACCESS_TOKEN_KEY, accessToken),
    forgetLegacySession(),
    user && secureStore.setItem(USER_KEY, JSON.stringify(user)),
  ]);
}

export async function clearAuthTokens(): Promise<void> {
  await Promise.all([forgetLegacySession(), ...[ACCESS_TOKEN_KEY, USER_KEY].map(secureStore.deleteItem)]);
}

/** An unreadable marker counts as none and stays where it is. */
export async function readAccountDeletionCleanupMarker(): Promise<AccountDeletionCleanupMarker | null> {
  const marker = parseJson((await secureStore.getItem(CLEANUP_MARKER_KEY)) ?? '');
  const isMarker = isRecord(marker) && typeof marker.userId === 'string' && marker.userId !== '';
  return isMarker ? (marker as AccountDeletionCleanupMarker) : null;
}

export function saveAccountDeletionCleanupMarker(marker: AccountDeletionCleanupMarker): Promise<void> {
  return secureStore.setItem(CLEANUP_MARKER_KEY, JSON.stringify(marker));
}

export function clearAccountDeletionCleanupMarker(): Promise<void> {
  return secureStore.deleteItem(CLEANUP_MARKER_KEY);
}

export async function readAccountDeletionRequest(): Promise<AccountDeletionRequest | null> {
  const request = parseJson((await secureStore.getItem(DELETION_REQUEST_KEY)) ?? '');
  const isRequest =
    isRecord(request) && typeof request.userId === 'string' && typeof request.askedAt === 'number';
  return isRequest ? (request as AccountDeletionRequest) : null;
}

export function saveAccountDeletionRequest(request: AccountDeletionRequest): Promise<void> {
  return secureStore.setItem(DELETION_REQUEST_KEY, JSON.stringify(request));
}

export function clearAccountDeletionRequest(): Promise<void> {
  return secureStore.deleteItem(DELETION_REQUEST_KEY);
}

/** The consent gate writes and reads this text; here it is only kept. */
export function readPrivacyConsentRecordValue(): Promise<string | null> {
  return secureStore.getItem(PRIVACY_CONSENT_KEY);
}

export function savePrivacyConsentRecordValue(text: string): Promise<void> {
  return secureStore.setItem(PRIVACY_CONSENT_KEY, text);
}
