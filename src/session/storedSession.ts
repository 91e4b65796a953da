import { createSerialQueue } from '@/platform/serialQueue';
import { clearAuthTokens, saveAuthTokens } from '@/storage/secureRecords';
import type { AuthSession } from './authRecords';

/**
 * The stored copy of the session. Answers to the last session may still arrive when the next has begun, so
 * sessions are counted and each change says for which one it is meant. Changes run one after another.
 */
let currentSession = 0;
const changeInTurn = createSerialQueue();

export function getCurrentSession(): number {
  return currentSession;
}

/** Begins a new session, or with null ends the current one. */
export function replaceStoredSession(session: AuthSession | null): Promise<void> {
  currentSession += 1;
  return changeInTurn(() => writeSession(session));
}

/** Renews what is stored for a session, unless it is over: then nothing changes. */
export function updateStoredSession(sessionNumber: number, session: AuthSession | null): Promise<void> {
  return changeInTurn(async () => {
    if (sessionNumber === currentSession) await writeSession(session);
  });
}

let leftSession: number | undefined;

/** Ends the session while the screens still hold it: what the server refuses them until they let go is no alarm. */
export async function leaveStoredSession(): Promise<void> {
  const isDeleted = replaceStoredSession(null);
  leftSession = currentSession;
  try {
    await isDeleted;
  } catch (failure) {
    leftSession = undefined;
    throw failure;
  }
}

export function isLeavingSession(): boolean {
  return leftSession === currentSession;
}

function writeSession(session: AuthSession | null): Promise<void> {
  return session ? saveAuthTokens(session) : clearAuthTokens();
}

const SESSION_OVER = 'SessionOverError';

/**
 * How an action ends that belongs to a session which is over. It changes nothing in the next one, and nobody is
 * told of its end.
 */
class SessionOverError extends Error {
  override readonly name = SESSION_OVER;
}

/** Knows it also in the plain form in which the session store passes it on. */
export function isSessionOver(failure: unknown): boolean {
  return (failure as { name?: unknown } | null | undefined)?.name === SESSION_OVER;
}

/** Asks something in the name of the session in which it is called, and fails once another one has begun. */
export async function withinSession<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const session = currentSession;
  const requireSession = () => {
    if (session !== currentSession) throw new SessionOverError();
  };
  try {
    const answer = await ask();
    requireSession();
    return answer;
  } catch (failure) {
    requireSession();
    throw failure;
  }
}
