import type { DatabaseStatements } from './database.types';

/** A built-in database that is only read. */
export type DictionaryDatabase = Pick<DatabaseStatements, 'getAllAsync'> & {
  closeAsync: () => Promise<void>;
};

export type DictionaryDatabaseStore = {
  /** May give an empty database, or fail, where none is installed. */
  openDictionaryIndexDatabase: (fileName: string) => Promise<DictionaryDatabase>;
  /** Installs a database that comes with the application: whole, or not at all. */
  importDictionaryDatabaseFromAssetAsync: (
    fileName: string,
    source: { assetId: number; forceOverwrite?: boolean },
  ) => Promise<void>;
  /** Opening reads the whole database, so a screen that doesn't need it yet shouldn't wait for it. */
  isOpeningSlow: boolean;
};
