import { createHash } from 'node:crypto';
import path from 'node:path';
import initSqlJs, { type Database, type SqlValue } from 'sql.js';
import {
  chineseEntryStableKeyV2,
  normalizedLemmaForSearch,
  stripRussianStressMarks,
} from '../../src/contracts';
import { getPartOfSpeechLabel } from '../../src/dictionary/entryTexts/grammarLabels';
import { DICTIONARY_INDEX_REQUIREMENTS } from '../../src/dictionary/offlineIndex/dictionaryIndexStatus';
import {
  buildWordStableKey,
  DICTIONARY_TABLE_FOLDER,
  listChineseHeadwords,
  type DictionaryTableWord,
} from './dictionaryTable';

export const DICTIONARY_DATABASE_FILE = path.join(
  __dirname,
  '../../assets/dictionary/mobile-dictionary-ru.db',
);
/** Tells the application whether its installed copy holds the same words as the database it ships with. */
export const DICTIONARY_VERSION_FILE = path.join(
  __dirname,
  '../../assets/dictionary/mobile-dictionary-ru.json',
);

/**
 * The tables stand in the order of their look-ups. Results are ordered by the word's own spelling, which is
 * another order only for names and words with «ё»: those few have an index of their own.
 */
const SCHEMA = `
  create table dictionary_index_meta (key text primary key, value text not null) without rowid;
  create table word_index (
    normalized_lemma text not null,
    word_stable_key text not null,
    lemma text not null,
    headword_group_key text not null,
    stress_signature text,
    part_of_speech text not null,
    part_of_speech_label text,
    definition_preview text,
    frequency_rank integer,
    primary key (normalized_lemma, word_stable_key)
  ) without rowid;
  create index word_index_other_spellings on word_index (normalized_lemma) where lemma <> normalized_lemma;
  create table chinese_headword_index (
    normalized_headword text primary key,
    entry_key_suffix text not null
  ) without rowid;
`;

/** The offline dictionary as the application installs it. The same words give the same bytes. */
export async function buildDictionaryDatabase(
  words: DictionaryTableWord[],
  name = path.basename(DICTIONARY_TABLE_FOLDER),
): Promise<{ file: Uint8Array; dataVersion: string }> {
  const { Database } = await initSqlJs();
  const database = new Database();
  // Sorted, so that a line may move to another file and nothing changes.
  const wordRows = words.map(buildWordRow).sort();
  const headwords = new Set(
    words.flatMap(listChineseHeadwords).map((headword) => headword.normalize('NFKC')),
  );
  const headwordRows = [...headwords].sort().map((headword) => [headword, readKeySuffix(headword)]);
  const content = createHash('sha256')
    .update(JSON.stringify([wordRows, headwordRows]))
    .digest('hex');
  const dataVersion = `${name}-${content.slice(0, 12)}`;

  database.exec(SCHEMA);
  database.exec('begin');
  insertRows(
    database,
    'dictionary_index_meta',
    Object.entries({ ...DICTIONARY_INDEX_REQUIREMENTS, dataVersion }),
  );
  insertRows(database, 'word_index', wordRows);
  insertRows(database, 'chinese_headword_index', headwordRows);
  database.exec('commit');
  database.exec('vacuum');
  const file = database.export();
  database.close();
  return { file, dataVersion };
}

function buildWordRow(word: DictionaryTableWord): SqlValue[] {
  const lemma = stripRussianStressMarks(word.stress);
  return [
    normalizedLemmaForSearch(lemma),
    buildWordStableKey(word),
    lemma,
    '', // The group key belongs to the format, but nobody reads it.
    word.stress,
    word.partOfSpeech,
    getPartOfSpeechLabel(word.partOfSpeech),
    word.meaning,
    word.rank,
  ];
}

/** The application puts the same beginning before each of these keys itself. */
function readKeySuffix(headword: string): string {
  const key = chineseEntryStableKeyV2(headword);
  return key.slice(key.lastIndexOf(':') + 1);
}

function insertRows(database: Database, table: string, rows: SqlValue[][]) {
  const statement = database.prepare(`insert into ${table} values (${rows[0]?.map(() => '?').join()})`);
  for (const row of rows) statement.run(row);
  statement.free();
}
