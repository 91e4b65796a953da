/*
 * Opens dictionaries for reading and installs them from the application's assets, where SQLite
 * keeps its databases as files. A new dictionary is first copied under another name and then moved
 * onto the final one.
 */
import { defaultDatabaseDirectory, importDatabaseFromAssetAsync, openDatabaseAsync } from 'expo-sqlite';
import type { DictionaryDatabaseStore } from './dictionaryDatabase.types';
import { getFileInfo, moveFile } from '../files/fileStore';

export const isOpeningSlow: DictionaryDatabaseStore['isOpeningSlow'] = false;

export const openDictionaryIndexDatabase: DictionaryDatabaseStore['openDictionaryIndexDatabase'] = async (
  fileName,
) => {
  // With a connection of its own, closing it leaves others on the same file alone.
  const connection = await openDatabaseAsync(fileName, { useNewConnection: true });
  return {
    getAllAsync: (sql, params = []) => connection.getAllAsync(sql, params),
    closeAsync: () => connection.closeAsync(),
  };
};

export const importDictionaryDatabaseFromAssetAsync: DictionaryDatabaseStore['importDictionaryDatabaseFromAssetAsync'] =
  async (fileName, { assetId, forceOverwrite }) => {
    const target = getDatabaseUri(fileName);
    if (!forceOverwrite && (await getFileInfo(target)).exists) return;

    // Copying takes a while, and half a copy may look like a whole one until a lookup reaches its end.
    const unfinished = `${fileName}.unfinished`;
    // Overwrites whatever the caller chose, since an earlier copy that broke off may still lie
    // here.
    await importDatabaseFromAssetAsync(unfinished, { assetId, forceOverwrite: true });
    await moveFile({ from: getDatabaseUri(unfinished), to: target });
  };

function getDatabaseUri(fileName: string): string {
  // SQLite's directory is a bare path, while the file functions are given URIs.
  return `file://${defaultDatabaseDirectory}/${fileName}`;
}
