import type { DictionaryDatabase } from '@/platform/storage/dictionaryDatabase.types';

/** What a database must say of itself for this version of the application to read it. */
export const DICTIONARY_INDEX_REQUIREMENTS = {
  language: 'ru',
  schemaVersion: '12',
  snapshotSchemaVersion: '8',
  stableKeyVersion: '2',
};

export type InstalledDictionaryIndexMetadata = typeof DICTIONARY_INDEX_REQUIREMENTS & { dataVersion: string };

export type DictionaryIndexStatus =
  | { status: 'missing'; error?: string }
  | { status: 'incompatible' | 'ready'; installed: InstalledDictionaryIndexMetadata };

/** Whether the database can be used, and, when a `dataVersion` is asked for, whether it holds that data. */
export async function getDictionaryIndexStatus(
  database: Pick<DictionaryDatabase, 'getAllAsync'>,
  options: { dataVersion?: string } = {},
): Promise<DictionaryIndexStatus> {
  let meta: Map<string, string>;
  try {
    meta = await readDictionaryIndexMeta(database);
  } catch (error) {
    return { status: 'missing', error: String(error) }; // A new, empty file has no such table.
  }

  const read = (key: string) => meta.get(key) ?? '';
  const installed: InstalledDictionaryIndexMetadata = {
    language: read('language'),
    schemaVersion: read('schemaVersion'),
    snapshotSchemaVersion: read('snapshotSchemaVersion'),
    stableKeyVersion: read('stableKeyVersion'),
    dataVersion: read('dataVersion'),
  };
  if (!Object.values(installed).every(Boolean)) return { status: 'missing' };

  const wanted = { dataVersion: installed.dataVersion, ...options, ...DICTIONARY_INDEX_REQUIREMENTS };
  const isReady = Object.entries(wanted).every(([key, value]) => read(key) === value);
  return { status: isReady ? 'ready' : 'incompatible', installed };
}

async function readDictionaryIndexMeta(
  database: Pick<DictionaryDatabase, 'getAllAsync'>,
): Promise<Map<string, string>> {
  const rows = await database.getAllAsync<{ key: string; value: string }>(
    'select key, value from dictionary_index_meta',
  );
  return new Map(rows.map(({ key, value }) => [key, value]));
}
