import { Asset } from 'expo-asset';
import { deserializeDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite';
import { claimDatabases } from './databaseClaim';
import type { DictionaryDatabaseStore } from './dictionaryDatabase.types';

// Copying into the browser's storage takes seconds, and a reload meanwhile leaves the next page without SQL.
// So the dictionary is read into memory, at each start anew.
const installed = new Map<string, SQLiteDatabase>();

export const openDictionaryIndexDatabase: DictionaryDatabaseStore['openDictionaryIndexDatabase'] = async (
  fileName,
) => {
  const database = installed.get(fileName);
  if (!database) throw new Error(`${fileName} is not installed`);
  return {
    getAllAsync: (sql, params = []) => database.getAllAsync(sql, params),
    closeAsync: async () => {}, // Closing would uninstall it.
  };
};

export const importDictionaryDatabaseFromAssetAsync: DictionaryDatabaseStore['importDictionaryDatabaseFromAssetAsync'] =
  async (fileName, { assetId, forceOverwrite }) => {
    if (!forceOverwrite && installed.has(fileName)) return;
    await claimDatabases();

    const response = await fetch(Asset.fromModule(assetId).uri);
    if (!response.ok) throw new Error(`The built-in dictionary could not be read: ${response.status}`);
    const content = new Uint8Array(await response.arrayBuffer());
    const earlier = installed.get(fileName);
    installed.set(fileName, await deserializeDatabaseAsync(content, { useNewConnection: true }));
    await earlier?.closeAsync();
  };
