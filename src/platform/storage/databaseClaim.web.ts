import { openDatabaseAsync } from 'expo-sqlite';
import type { DatabaseClaim } from './databaseClaim.types';

/** A page that is being reloaded needs a moment to let go; that is no other tab. */
const HANDOVER_MS = 500;

const listeners = new Set<() => void>();
let heldElsewhere = false;
let claim: Promise<void> | undefined;

export const areDatabasesHeldElsewhere: DatabaseClaim['areDatabasesHeldElsewhere'] = () => heldElsewhere;

export const subscribeDatabasesHeldElsewhere: DatabaseClaim['subscribeDatabasesHeldElsewhere'] = (
  listener,
) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

/**
 * SQLite in the browser works in one tab only: elsewhere every call fails, until that page is reloaded.
 * So the first tab holds a lock as long as it lives, and the next one touches SQLite only when it gets it.
 */
export const claimDatabases: DatabaseClaim['claimDatabases'] = () =>
  (claim ??= new Promise((resolve, reject) => {
    const handover = setTimeout(() => setHeldElsewhere(true), HANDOVER_MS);
    const holdUntilPageCloses = () => {
      clearTimeout(handover);
      setHeldElsewhere(false);
      startSQLite().then(resolve, reject);
      return new Promise<void>(() => {});
    };
    navigator.locks.request('brisvanel.databases', holdUntilPageCloses).catch(reject);
  }));

/**
 * Its first call sets SQLite up. Another call meanwhile would do so again, and the two halves don't fit together:
 * afterwards every read fails, until the page is reloaded.
 */
async function startSQLite(): Promise<void> {
  const database = await openDatabaseAsync(':memory:');
  await database.closeAsync();
}

function setHeldElsewhere(value: boolean) {
  if (heldElsewhere === value) return;
  heldElsewhere = value;
  for (const listener of listeners) listener();
}
