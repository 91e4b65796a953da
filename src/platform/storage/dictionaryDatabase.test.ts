/*
 * Checks that a dictionary is replaced whole or not at all. The asset holds one word and the
 * installed database none, so the rows that are read tell which of the two is in place.
 */
import ExpoSQLite from '../../../test/ExpoSQLite';
import { openPlatformDatabaseAsync } from './database';
import { importDictionaryDatabaseFromAssetAsync, openDictionaryIndexDatabase } from './dictionaryDatabase';

jest.mock('expo-asset', () => jest.requireActual('../../../test/sqliteAssets'));
jest.mock('expo-file-system/legacy', () => jest.requireActual('../../../test/sqliteAssets'));

test('a dictionary whose copying breaks off leaves the installed one in place', async () => {
  const install = () =>
    importDictionaryDatabaseFromAssetAsync('words.db', { assetId: 1, forceOverwrite: true });
  const readWords = async () =>
    (await openDictionaryIndexDatabase('words.db')).getAllAsync('select * from words');
  const asset = await openPlatformDatabaseAsync('asset.db');
  await asset.execAsync(`create table words (lemma); insert into words values ('дом')`);
  const installed = await openPlatformDatabaseAsync('words.db');
  await installed.execAsync('create table words (lemma)');

  jest.spyOn(ExpoSQLite, 'importAssetDatabaseAsync').mockImplementationOnce(async (databasePath) => {
    // Leaves a broken file under the unfinished name, as an interrupted copy would. Only this one
    // import is replaced, so the second install must get past that leftover by itself.
    sqliteFiles.set(databasePath, null);
    throw new Error('disk full');
  });
  await expect(install()).rejects.toThrow('disk full');
  expect(await readWords()).toEqual([]);

  await install();
  expect(await readWords()).toEqual([{ lemma: 'дом' }]);
});
