import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { getWebStorage } from '@/platform/storage/webStorage';

/** Small settings that the learner makes on this device. */
export type PreferenceStorage = {
  getItem: (key: string) => Promise<string | null>;
  setItem: (key: string, value: string) => Promise<void>;
  removeItem?: (key: string) => Promise<void>;
};

type DeviceStorage = Required<PreferenceStorage> & { listKeys: () => Promise<string[]> };

/** What a preference operation takes: left out it means the default storage, null means none at all. */
export type PreferenceStorageChoice = PreferenceStorage | null | undefined;

let databaseStorage: Promise<DeviceStorage | null> | undefined;

export async function getDefaultPreferenceStorage(): Promise<DeviceStorage | null> {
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

/** Removes what a learner has set for himself, on whatever page. What belongs to the phone or to guests stays. */
export async function clearUserPreferences(userId: string): Promise<void> {
  const storage = await getDefaultPreferenceStorage();
  const users = [userId, encodeURIComponent(userId)]; // One key has it as it is.
  for (const key of (await storage?.listKeys()) ?? []) {
    if (users.includes(key.split(':')[2] ?? '')) await storage?.removeItem(key);
  }
}

function wrapWebStorage(webStorage: Storage): DeviceStorage {
  return {
    getItem: async (key) => webStorage.getItem(key),
    setItem: async (key, value) => webStorage.setItem(key, value),
    removeItem: async (key) => webStorage.removeItem(key),
    listKeys: async () => Object.keys(webStorage),
  };
}

async function openDatabaseStorage(): Promise<DeviceStorage> {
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
    listKeys: async () => {
      const rows = await database.getAllAsync<{ key: string }>('select key from local_preferences');
      return rows.map(({ key }) => key);
    },
  };
}
