import type { DatabaseStatements, PlatformDatabase } from '@/platform/storage/database.types';
import { deleteFile, getDocumentDirectory, listDirectory, makeDirectory } from '@/platform/files/fileStore';
import { createRandomId } from '@/platform/randomId';
import { createSerialQueue } from '@/platform/serialQueue';

/** A table whose rows, each with `id` and `user_id`, point to one file each. */
export type RecordTable = {
  name: string;
  /** The column that holds the file's full address. */
  uriColumn: string;
  /** Under the documents directory; in it, each user has a folder of his own. */
  folder: string;
};

// One after another, so that clearing a user's folder never meets a half-finished save.
const inTurn = createSerialQueue();

/** Ends in "/"; empty where the platform keeps no documents. */
export function getRecordFolder({ folder }: Pick<RecordTable, 'folder'>, userId: string): string {
  const documents = getDocumentDirectory();
  return documents && `${documents}${folder}/${encodeFileName(userId)}/`;
}

/** For one part of an address. A phone decodes it, and would take a slash that was encoded only once for a folder's end. */
export function encodeFileName(name: string): string {
  return encodeURIComponent(name.replaceAll('/', '%2F'));
}

/** Deletes all files that a user has in a folder such as `RecordTable` names. */
export async function deleteUserFolder(folder: string, userId: string): Promise<void> {
  const userFolder = getRecordFolder({ folder }, userId);
  // An id that is empty or only dots would name a folder above.
  if (userFolder && /[^.]/.test(userId)) await deleteFile(userFolder);
}

/** Where a row's file lies today: an update of the application may move the documents directory. */
export function locateRecordFile(table: RecordTable, userId: string, storedUri: string): string {
  return getRecordFolder(table, userId) + getFileName(storedUri);
}

/**
 * Saves a file and the row that points to it, and gives the file's address. No row ever points to a missing,
 * half-written or foreign file, even if the application is killed in between: each save writes a new file, and
 * the earlier one goes once no row points to it. `writeRows` gives the addresses of such files.
 */
export function saveRecordWithFile(
  database: PlatformDatabase,
  record: {
    folder: string;
    id: string;
    /** With its point. */
    extension: string;
    writeFile: (uri: string) => Promise<void>;
    writeRows: (transaction: DatabaseStatements, uri: string) => Promise<string[]>;
  },
): Promise<string> {
  const { folder, id, extension, writeFile, writeRows } = record;
  const uri = `${folder}${encodeFileName(id)}.${createRandomId().slice(0, 8)}${extension}`;
  return inTurn(async () => {
    await makeDirectory(folder, { intermediates: true });
    try {
      await writeFile(uri);
      const unused = await database.withTransactionAsync((transaction) => writeRows(transaction, uri));
      await deleteQuietly(unused.map((unusedUri) => folder + getFileName(unusedUri)));
    } catch (error) {
      await deleteQuietly([uri]);
      throw error;
    }
    return uri;
  });
}

/** Does nothing when the user has no such record. */
export function deleteRecordWithFile(
  database: PlatformDatabase,
  table: RecordTable,
  { userId, id }: { userId: string; id: string },
): Promise<void> {
  return inTurn(async () => {
    const record = await database.getFirstAsync<{ uri: string }>(
      `select ${table.uriColumn} as uri from ${table.name} where user_id = ? and id = ?`,
      [userId, id],
    );
    if (!record) return;
    await deleteQuietly([locateRecordFile(table, userId, record.uri)]);
    await database.runAsync(`delete from ${table.name} where id = ?`, [id]);
  });
}

/** Rows that go in one write, since each takes its time. Should the application be killed just before, their files are gone. */
const CLEARED_AT_ONCE = 20;

/** A record whose file can't be deleted stays, so that a later attempt still finds it. */
export function clearRecordsWithFiles(
  database: PlatformDatabase,
  table: RecordTable,
  userId: string,
): Promise<{ failedIds: string[] }> {
  return inTurn(async () => {
    const records = await database.getAllAsync<{ id: string; uri: string }>(
      `select id, ${table.uriColumn} as uri from ${table.name} where user_id = ?`,
      [userId],
    );
    const failedIds: string[] = [];
    for (let start = 0; start < records.length; start += CLEARED_AT_ONCE) {
      const deletedIds: string[] = [];
      for (const { id, uri } of records.slice(start, start + CLEARED_AT_ONCE)) {
        await deleteFile(locateRecordFile(table, userId, uri)).then(
          () => deletedIds.push(id),
          () => failedIds.push(id),
        );
      }
      await database
        .runAsync(`delete from ${table.name} where id in (select value from json_each(?))`, [
          JSON.stringify(deletedIds),
        ])
        .catch(() => failedIds.push(...deletedIds));
    }
    // An interrupted save may have left a file without a row.
    if (failedIds.length === 0) await deleteUserFolder(table.folder, userId).catch(() => {});
    return { failedIds };
  });
}

/** Deletes what saves have left without a row when the application was killed. */
export function deleteLeftoverFiles(database: PlatformDatabase, table: RecordTable): Promise<void> {
  return inTurn(async () => {
    const documents = getDocumentDirectory();
    if (!documents) return;
    const records = await database.getAllAsync<{ uri: string }>(
      `select ${table.uriColumn} as uri from ${table.name}`,
    );
    const kept = new Set(records.map(({ uri }) => identifyFile(uri)));
    const userFolders = await listDirectory(documents + table.folder);
    const files = (await Promise.all(userFolders.map(listDirectory))).flat();
    await deleteQuietly(files.filter((uri) => !kept.has(identifyFile(uri))));
  });
}

/** A user's folder and a file in it, in plain letters: devices don't agree on how much of a name is encoded. */
function identifyFile(uri: string): string {
  return uri.split('/').slice(-2).map(decodeFully).join('/');
}

function decodeFully(name: string): string {
  try {
    const decoded = decodeURIComponent(name);
    return decoded === name ? name : decodeFully(decoded);
  } catch {
    return name;
  }
}

function getFileName(uri: string): string {
  return uri.slice(uri.lastIndexOf('/') + 1);
}

async function deleteQuietly(uris: string[]): Promise<void> {
  for (const uri of uris) await deleteFile(uri).catch(() => {});
}
