import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { completeRequestedDeletion } from './deletedAccountCleanup';
import { emitAuthSessionExpired } from './eventChannels';
import { mobileApiFetch, readApiErrorBody, type MobileApiRequestInit } from './mobileApiFetch';
import { MobileAuthRequiredError } from './requestErrors';
import { getCurrentSession, isLeavingSession, leaveStoredSession } from './storedSession';

/** The server's own answer, which would have said whether Apple is to be told, was lost. */
const ACCOUNT_DELETED = '账号和学习数据已删除。如曾使用 Apple 登录，请在系统设置中手动停止使用 Apple ID。';

/** What requests need of the session store. The store's own actions send requests, so it hands itself in. */
type SessionHolder = {
  readAccessToken: () => string | null;
  readUserId: () => string | undefined;
  expireSession: () => void;
};

let session: SessionHolder = {
  readAccessToken: () => null,
  readUserId: () => undefined,
  expireSession: () => {},
};

export function connectSessionStore(holder: SessionHolder): void {
  session = holder;
}

/** A request in the learner's name. A refused token (401 or 403) ends the session; any other status is an answer. */
export async function authenticatedFetch(
  accessToken: string,
  url: string,
  init: MobileApiRequestInit = {},
): Promise<ServerAnswer> {
  const headers = new Headers({ 'Content-Type': 'application/json' });
  new Headers(init.headers).forEach((value, name) => headers.set(name, value));
  headers.set('Authorization', `Bearer ${accessToken}`);

  const sessionAtSending = getCurrentSession();
  const response = await mobileApiFetch(url, { ...init, headers });
  if (response.status !== 401 && response.status !== 403) return response;

  const failure = new MobileAuthRequiredError((await readApiErrorBody(response)).message || undefined);
  // The answer to an old session must neither sign out the one that has begun since nor alarm who has signed
  // out. The tokens tell of a request that was itself sent late.
  const isCurrent = sessionAtSending === getCurrentSession() && session.readAccessToken() === accessToken;
  if (isCurrent && !isLeavingSession()) {
    await endRefusedSession({ userId: session.readUserId(), message: failure.message });
  }
  throw failure;
}

/**
 * The server knows the learner's token no more. Without a message the session ends silently, unless the whole
 * account has gone with it.
 */
export async function endRefusedSession({
  userId,
  message,
}: {
  userId: string | undefined;
  message?: string;
}): Promise<void> {
  // What the device keeps of it will be refused again at the next start.
  await leaveStoredSession().catch(() => {});
  const isAccountDeleted = userId !== undefined && (await completeRequestedDeletion(userId));
  session.expireSession();
  if (isAccountDeleted) emitAuthSessionExpired({ message: ACCOUNT_DELETED, isAccountDeleted });
  else if (message) emitAuthSessionExpired({ message });
}
