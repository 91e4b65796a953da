import { Asset } from 'expo-asset';
import { deserializeDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite';
import { claimDatabases } from './databaseClaim';
import type { DictionaryDatabaseStore } from './dictionaryDatabase.types';

// SQLite needs seconds to take a whole database into the browser's storage, and a reload meanwhile leaves the
// next page without SQL. So the dictionary is an ordinary file there, and is read into memory at each start.
const openings = new Map<string, Promise<SQLiteDatabase>>();

export const isOpeningSlow: DictionaryDatabaseStore['isOpeningSlow'] = true;

export const openDictionaryIndexDatabase: DictionaryDatabaseStore['openDictionaryIndexDatabase'] = async (
  fileName,
) => {
  const opening = openings.get(fileName) ?? readIntoMemory(fileName);
  openings.set(fileName, opening);
  opening.catch(() => openings.delete(fileName));
  const database = await opening;
  return {
    getAllAsync: (sql, params = []) => database.getAllAsync(sql, params),
    closeAsync: async () => {}, // The next one to open it would have to read it again.
  };
};

export const importDictionaryDatabaseFromAssetAsync: DictionaryDatabaseStore['importDictionaryDatabaseFromAssetAsync'] =
  async (fileName, { assetId, forceOverwrite }) => {
    if (!forceOverwrite && openings.has(fileName)) return;
    const [response] = await Promise.all([fetch(Asset.fromModule(assetId).uri), claimDatabases()]);
    if (!response.ok) throw new Error(`The built-in dictionary could not be read: ${response.status}`);
    const content = await response.blob(); // Written at one go it takes a fraction of the time of a stream.
    const target = await (await openFile(fileName, { create: true })).createWritable();
    await target.write(content);
    await target.close(); // Only now it takes the place of an older file.

    const earlier = openings.get(fileName);
    openings.delete(fileName);
    await earlier?.then((database) => database.closeAsync());
  };

async function readIntoMemory(fileName: string): Promise<SQLiteDatabase> {
  await claimDatabases();
  const file = await (await openFile(fileName)).getFile();
  const content = new Uint8Array(await file.arrayBuffer());
  return deserializeDatabaseAsync(content, { useNewConnection: true });
}

async function openFile(fileName: string, options?: FileSystemGetFileOptions) {
  const folder = await navigator.storage.getDirectory();
  return folder.getFileHandle(fileName, options);
}
