import { createSerialQueue } from '@/platform/serialQueue';
import { clearAuthTokens, saveAuthTokens, type AuthSession } from '@/storage/secureRecords';

/**
 * The stored copy of the session. Answers to the last session may still arrive when the next has begun, so
 * sessions are counted and each change says for which one it is meant. Changes run one after another.
 */
let currentSession = 0;
const changeInTurn = createSerialQueue();

export function getCurrentSession(): number {
  return currentSession;
}

let leftSession: number | undefined;

/** The learner is signing out. The server refuses the token before the device has let go of it: no reason for an alarm. */
export function leaveCurrentSession(): void {
  leftSession = currentSession;
}

export function isLeavingSession(): boolean {
  return leftSession === currentSession;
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

function writeSession(session: AuthSession | null): Promise<void> {
  return session ? saveAuthTokens(session) : clearAuthTokens();
}
