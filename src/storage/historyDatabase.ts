import { openPlatformDatabaseAsync } from '@/platform/database';
import type { PlatformDatabase } from '@/platform/database.types';

/** All histories and caches share this file: a browser has room for five databases only. */
export const HISTORY_DATABASE = 'brisvanel.db';

/**
 * Gives a store its way to the shared database. `prepare` makes the store's tables, once a process; when that
 * fails, the next use tries again. An opening that has failed stays failed until the application restarts.
 */
export function createHistoryOpener(
  prepare: (database: PlatformDatabase) => Promise<void>,
): () => Promise<PlatformDatabase> {
  let opening: Promise<PlatformDatabase> | undefined;
  let preparing: Promise<void> | undefined;
  return async () => {
    const database = await (opening ??= openPlatformDatabaseAsync(HISTORY_DATABASE));
    preparing ??= prepare(database).catch((error) => {
      preparing = undefined;
      throw error;
    });
    await preparing;
    return database;
  };
}

/** Brings a table that an earlier version has made up to date. */
export async function addMissingColumns(
  database: PlatformDatabase,
  table: string,
  definitions: Record<string, string>,
): Promise<void> {
  const columns = await database.getAllAsync<{ name: string }>(`pragma table_info(${table})`);
  const present = new Set(columns.map((column) => column.name));
  for (const [name, type] of Object.entries(definitions)) {
    if (!present.has(name)) await database.execAsync(`alter table ${table} add column ${name} ${type}`);
  }
}
