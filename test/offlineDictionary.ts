import fs from 'node:fs';
import initSqlJs from 'sql.js';

/** Puts the built-in dictionary where an earlier start has installed it. */
export async function installOfflineDictionary(): Promise<void> {
  const { Database } = await initSqlJs();
  const content = fs.readFileSync('assets/dictionary/mobile-dictionary-ru.db');
  sqliteFiles.set('./mobile-dictionary-index-v12.db', new Database(content));
}
