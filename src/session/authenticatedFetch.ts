import type { ServerAnswer } from '@/platform/network/serverAnswer';
import { readRefusal } from './authFailures';
import { completeRequestedDeletion } from './deletedAccountCleanup';
import { emitAuthSessionExpired } from './eventChannels';
import { mobileApiFetch, readApiErrorBody, type MobileApiRequestInit } from './mobileApiFetch';
import { MobileAuthRequiredError } from './requestErrors';
import { getCurrentSession, isLeavingSession, leaveStoredSession } from './storedSession';

/** The answer to the deletion was lost: the account is gone, or the session has ended by chance. */
const DEVICE_CLEARED =
  '登录已失效，你申请删除的账号在本机的学习数据已清除。如果仍能登录该账号，请重新删除；如果不能，且曾使用 Apple 登录，请在系统设置中手动停止使用 Apple ID。';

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
  const refusal = readRefusal(response);
  if (!refusal) return response;

  const failure = new MobileAuthRequiredError((await readApiErrorBody(response)).message || undefined);
  // The answer to an old session must neither sign out the one that has begun since nor alarm who has signed
  // out. The tokens tell of a request that was itself sent late.
  const isCurrent = sessionAtSending === getCurrentSession() && session.readAccessToken() === accessToken;
  if (isCurrent && !isLeavingSession()) {
    await endRefusedSession({ refusal, userId: session.readUserId(), message: failure.message });
  }
  throw failure;
}

/**
 * The server has ended the session. Without a message it ends silently, unless the learner's data go from the device
 * with it.
 */
export async function endRefusedSession({
  refusal,
  userId,
  message,
}: {
  refusal: 401 | 403;
  userId: string | undefined;
  message?: string;
}): Promise<void> {
  // What the device keeps of it will be refused again at the next start.
  await leaveStoredSession().catch(() => {});
  const isDeviceCleared =
    refusal === 401 && userId !== undefined && (await completeRequestedDeletion(userId));
  session.expireSession();
  if (isDeviceCleared) emitAuthSessionExpired({ message: DEVICE_CLEARED, isDeviceCleared });
  else if (message) emitAuthSessionExpired({ message });
}
