import { emitAuthSessionExpired } from './eventChannels';
import { mobileApiFetch, readApiErrorBody, type MobileApiRequestInit } from './mobileApiFetch';
import { MobileAuthRequiredError } from './requestErrors';
import { getCurrentSession, isLeavingSession, replaceStoredSession } from './storedSession';

/** What requests need of the session store. The store's own actions send requests, so it hands itself in. */
type SessionHolder = { readAccessToken: () => string | null; expireSession: () => void };

let session: SessionHolder = { readAccessToken: () => null, expireSession: () => {} };

export function connectSessionStore(holder: SessionHolder): void {
  session = holder;
}

/** A request in the learner's name. A refused token (401 or 403) ends the session; any other status is an answer. */
export async function authenticatedFetch(
  accessToken: string,
  url: string,
  init: MobileApiRequestInit = {},
): Promise<Response> {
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
    await replaceStoredSession(null);
    session.expireSession();
    emitAuthSessionExpired({ message: failure.message });
  }
  throw failure;
}
