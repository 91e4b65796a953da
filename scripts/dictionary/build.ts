/** Writes the offline dictionary that ships with the application from its table. */
import fs from 'node:fs';
import {
  buildDictionaryDatabase,
  DICTIONARY_DATABASE_FILE,
  DICTIONARY_VERSION_FILE,
} from './dictionaryDatabase';
import { readDictionaryTable } from './dictionaryTable';

async function main() {
  const words = readDictionaryTable();
  const { file, dataVersion } = await buildDictionaryDatabase(words);
  fs.writeFileSync(DICTIONARY_DATABASE_FILE, file);
  fs.writeFileSync(DICTIONARY_VERSION_FILE, `${JSON.stringify({ dataVersion }, null, 2)}\n`);
  console.log(`${words.length} words, ${Math.round(file.length / 1024)} KB`);
}

void main();
