import { openPlatformDatabaseAsync } from '@/platform/database';
import { getWebStorage } from '@/platform/webStorage';

/** Small settings that the learner makes on this device. */
export type PreferenceStorage = {
  getItem: (key: string) => Promise<string | null>;
  setItem: (key: string, value: string) => Promise<void>;
  removeItem?: (key: string) => Promise<void>;
};

/** What a preference operation takes: left out it means the default storage, null means none at all. */
export type PreferenceStorageChoice = PreferenceStorage | null | undefined;

let databaseStorage: Promise<PreferenceStorage | null> | undefined;

export async function getDefaultPreferenceStorage(): Promise<PreferenceStorage | null> {
  const webStorage = getWebStorage();
  if (webStorage) return wrapWebStorage(webStorage);
  // Without a database the learner goes without stored settings until the next start.
  return (databaseStorage ??= openDatabaseStorage().catch(() => null));
}

export async function resolvePreferenceStorage(
  choice: PreferenceStorageChoice,
): Promise<PreferenceStorage | null> {
  return choice === undefined ? getDefaultPreferenceStorage() : choice;
}

/** The key of something that each learner sets for himself; whoever is not signed in is "guest". */
export function buildUserPreferenceKey(
  prefix: string,
  userId: string | null | undefined,
  ...items: string[]
): string {
  return [prefix, ...[userId?.trim() || 'guest', ...items].map(encodeURIComponent)].join(':');
}

function wrapWebStorage(webStorage: Storage): PreferenceStorage {
  return {
    getItem: async (key) => webStorage.getItem(key),
    setItem: async (key, value) => webStorage.setItem(key, value),
    removeItem: async (key) => webStorage.removeItem(key),
  };
}

async function openDatabaseStorage(): Promise<PreferenceStorage> {
  const database = await openPlatformDatabaseAsync('brisvanel-local-preferences.db');
  await database.execAsync(`
    create table if not exists local_preferences (
      key text primary key not null,
      value text not null,
      updatedAt text not null
    )`);
  return {
    getItem: async (key) => {
      const row = await database.getFirstAsync<{ value: string }>(
        'select value from local_preferences where key = ?',
        [key],
      );
      return row?.value ?? null;
    },
    setItem: async (key, value) => {
      await database.runAsync(
        `insert into local_preferences (key, value, updatedAt) values (?, ?, ?)
         on conflict (key) do update set value = excluded.value, updatedAt = excluded.updatedAt`,
        [key, value, new Date().toISOString()],
      );
    },
    removeItem: async (key) => {
      await database.runAsync('delete from local_preferences where key = ?', [key]);
    },
  };
}
