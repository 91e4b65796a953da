import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import type { DatabaseStatements, PlatformDatabase, SqlValue } from '@/platform/storage/database.types';
import type { HISTORIES } from './histories';

/** All histories and caches share this file: a browser has room for five databases only. */
const HISTORY_DATABASE = 'brisvanel.db';

/** A history can be opened only once `HISTORIES` says how it is emptied. */
type HistoryTable = keyof typeof HISTORIES;

/**
 * Gives a store its way to the shared database. Its table and what `prepare` adds are made once a connection; what has
 * failed is tried again at the next use.
 */
export function createHistoryOpener(
  table: HistoryTable,
  columns: string,
  prepare?: (database: PlatformDatabase) => Promise<void>,
): () => Promise<PlatformDatabase> {
  let prepared: { database: PlatformDatabase; done: Promise<void> } | undefined;
  return async () => {
    const database = await openPlatformDatabaseAsync(HISTORY_DATABASE);
    if (prepared?.database !== database) {
      const created = database.execAsync(`create table if not exists ${table} (${columns})`);
      prepared = { database, done: created.then(() => prepare?.(database)) };
    }
    try {
      await prepared.done;
    } catch (failure) {
      prepared = undefined;
      throw failure;
    }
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

/** A row is written as its columns with their values. */
type Row = Record<string, SqlValue>;

export function insertRow(database: DatabaseStatements, table: string, row: Row): Promise<void> {
  return writeRow(database, `insert into ${table}`, row);
}

/** Takes the place of a row with the same key. */
export function replaceRow(database: DatabaseStatements, table: string, row: Row): Promise<void> {
  return writeRow(database, `insert or replace into ${table}`, row);
}

async function writeRow(database: DatabaseStatements, command: string, row: Row): Promise<void> {
  const columns = Object.keys(row);
  await database.runAsync(
    `${command} (${columns.join(', ')}) values (${columns.map(() => '?').join(', ')})`,
    Object.values(row),
  );
}

/**
 * The time to write something with, in milliseconds: now, or just after the newest of the stored times. A phone's clock
 * can be set back, and the newest would then count as the oldest, the first to be dropped.
 */
export function getNextTime(storedTimes: (string | number | null | undefined)[], now = Date.now()): number {
  const times = storedTimes.map((time) => new Date(time ?? NaN).getTime()).filter(Number.isFinite);
  return times.reduce((latest, time) => Math.max(latest, time + 1), now);
}

/** The same for the rows of a table, or those of them that the condition names. */
export async function readNextTime(
  database: DatabaseStatements,
  table: string,
  {
    timeColumn,
    now,
    where = '',
    params,
  }: { timeColumn: string; now?: number; where?: string; params?: SqlValue[] },
): Promise<number> {
  const newest = await database.getFirstAsync<{ time: string | number | null }>(
    `select max(${timeColumn}) as time from ${table} ${where}`,
    params,
  );
  return getNextTime([newest?.time], now);
}

/** Drops all but the newest rows. Of rows from the same moment, the one written last is the newer. */
export async function keepNewestRows(
  database: DatabaseStatements,
  table: string,
  { timeColumn, limit }: { timeColumn: string; limit: number },
): Promise<void> {
  await database.runAsync(
    `delete from ${table} where rowid not in (
       select rowid from ${table} order by ${timeColumn} desc, rowid desc limit ?
     )`,
    [limit],
  );
}
