import { openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite';
import type { DatabaseStatements, PlatformDatabase } from './database.types';
import { claimDatabases } from './databaseClaim';
import { createSerialQueue, type SerialQueue } from '../serialQueue';

const openings = new Map<string, Promise<PlatformDatabase>>();

/**
 * Opens a database file, once for everyone who asks: a connection has one transaction at a time, and only
 * a shared queue keeps one store's rollback from undoing what another store writes meanwhile.
 */
export function openPlatformDatabaseAsync(fileName: string): Promise<PlatformDatabase> {
  const known = openings.get(fileName);
  if (known) return known;

  const forget = () => {
    if (openings.get(fileName) === opening) openings.delete(fileName);
  };
  const opening = openConnection(fileName).then((connection) => shareConnection(connection, forget));
  openings.set(fileName, opening);
  opening.catch(forget);
  return opening;
}

async function openConnection(fileName: string) {
  await claimDatabases();
  return openDatabaseAsync(fileName, { useNewConnection: true });
}

function shareConnection(connection: SQLiteDatabase, onClose: () => void): PlatformDatabase {
  const inTurn = createSerialQueue();
  let closing: Promise<void> | undefined;
  return {
    ...buildStatements(connection, inTurn),
    withTransactionAsync: (task) => inTurn(() => runTransaction(connection, task)),
    closeAsync: () => {
      if (!closing) {
        onClose();
        closing = inTurn(() => connection.closeAsync());
      }
      return closing;
    },
  };
}

function buildStatements(connection: SQLiteDatabase, inTurn: SerialQueue): DatabaseStatements {
  return {
    execAsync: (sql) => inTurn(() => connection.execAsync(sql)),
    getAllAsync: (sql, params = []) => inTurn(() => connection.getAllAsync(sql, params)),
    getFirstAsync: (sql, params = []) => inTurn(() => connection.getFirstAsync(sql, params)),
    runAsync: (sql, params = []) => inTurn(() => connection.runAsync(sql, params)),
  };
}

async function runTransaction<Result>(
  connection: SQLiteDatabase,
  task: (transaction: DatabaseStatements) => Promise<Result>,
): Promise<Result> {
  const queue = createSerialQueue();
  let hasEnded = false;
  const inTurn: SerialQueue = (statement) =>
    hasEnded ? Promise.reject(new Error('The transaction has already ended')) : queue(statement);
  // What the task has started but not waited for still belongs to the transaction.
  const end = (sql: string) => {
    hasEnded = true;
    return queue(() => connection.execAsync(sql));
  };

  await connection.execAsync('BEGIN IMMEDIATE');
  try {
    const result = await task(buildStatements(connection, inTurn));
    await end('COMMIT');
    return result;
  } catch (error) {
    // After some failures, such as a full disk, SQLite has rolled back by itself and refuses to do it again.
    await end('ROLLBACK').catch(() => {});
    throw error;
  }
}
