import type { DatabaseStatements, PlatformDatabase } from '@/platform/database.types';
import { deleteFile, getDocumentDirectory, getFileInfo, makeDirectory, moveFile } from '@/platform/fileStore';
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
  return documents && `${documents}${folder}/${encodeURIComponent(userId)}/`;
}

/** Deletes all files that a user has in a folder such as `RecordTable` names. */
export async function deleteUserFolder(folder: string, userId: string): Promise<void> {
  const userFolder = getRecordFolder({ folder }, userId);
  // An id that is empty or only dots would name a folder above.
  if (userFolder && /[^.]/.test(userId)) await deleteFile(userFolder);
}

/**
 * Saves a file and the row that points to it, so that no row ever points to a missing or half-written file.
 * `writeRows` gives the addresses of files that no row points to any longer.
 */
export function saveRecordWithFile(
  database: PlatformDatabase,
  record: {
    folder: string;
    fileName: string;
    writeFile: (uri: string) => Promise<void>;
    writeRows: (transaction: DatabaseStatements, uri: string) => Promise<string[]>;
  },
): Promise<void> {
  const uri = record.folder + record.fileName;
  const unfinishedUri = `${uri}.unfinished`;
  return inTurn(async () => {
    await makeDirectory(record.folder, { intermediates: true });
    const replacesFile = (await getFileInfo(uri)).exists;
    try {
      await record.writeFile(unfinishedUri);
      const orphans = await database.withTransactionAsync(async (transaction) => {
        const unused = await record.writeRows(transaction, uri);
        await moveFile({ from: unfinishedUri, to: uri });
        return unused;
      });
      await deleteQuietly(orphans);
    } catch (error) {
      // A file that was replaced belongs to the earlier row, which is back now, and must stay.
      await deleteQuietly(replacesFile ? [unfinishedUri] : [unfinishedUri, uri]);
      throw error;
    }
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
    await deleteQuietly([record.uri]);
    await database.runAsync(`delete from ${table.name} where id = ?`, [id]);
  });
}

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
    for (const { id, uri } of records) {
      try {
        await deleteFile(uri);
        await database.runAsync(`delete from ${table.name} where id = ?`, [id]);
      } catch {
        failedIds.push(id);
      }
    }
    // An interrupted save may have left a file without a row.
    if (failedIds.length === 0) await deleteUserFolder(table.folder, userId).catch(() => {});
    return { failedIds };
  });
}

async function deleteQuietly(uris: string[]): Promise<void> {
  for (const uri of uris) await deleteFile(uri).catch(() => {});
}
