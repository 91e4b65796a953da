import initSqlJs, { type Database } from 'sql.js';
import { buildDictionaryDatabase } from './dictionaryDatabase';
import { parseDictionaryTable } from './dictionaryTable';

const TABLE = `
# Remarks and empty lines are no words.
за́мок | noun | 4 | 城堡
замо́к | noun | 3 | 锁
ёлка | noun | 2 | 枞树；（节日的）圣诞树 | 新年枞树
кра́сный | adjective | 1 | 红色的；美的 | 红
`;

let database: Database;
beforeAll(async () => {
  const { Database } = await initSqlJs();
  const { file } = await buildDictionaryDatabase(parseDictionaryTable(TABLE, 'table.txt'), 'sample');
  database = new Database(file);
});

const select = (sql: string, parameters: string[] = []) => database.exec(sql, parameters)[0]?.values;

test('keeps homographs apart and finds ё under е', () => {
  const words = 'select stress_signature, definition_preview from word_index where normalized_lemma';
  expect(select(`${words} = 'замок' order by 1`)).toEqual([
    ['за́мок', '城堡'],
    ['замо́к', '锁'],
  ]);
  expect(select(`${words} = 'елка'`)).toEqual([['ёлка', '枞树；（节日的）圣诞树']]);
});

test('finds a word under the Chinese that people type', () => {
  const headwords = select('select normalized_headword from chinese_headword_index')?.flat();
  expect(headwords?.sort()).toEqual(['城堡', '锁', '枞树', '圣诞树', '新年枞树', '红色', '美', '红'].sort());
});

test.each([
  {
    sql: 'select * from word_index where normalized_lemma >= ? and normalized_lemma < ?',
    parameters: ['ел', 'ел\u{10ffff}'],
  },
  {
    sql: 'select * from word_index where normalized_lemma >= ? and lemma <> normalized_lemma',
    parameters: ['ел'],
  },
  {
    sql: 'select * from chinese_headword_index where normalized_headword >= ? and normalized_headword < ?',
    parameters: ['红', '红\u{10ffff}'],
  },
])('reads only the rows it needs: $sql', ({ sql, parameters }) => {
  expect(String(select(`explain query plan ${sql}`, parameters))).toContain('SEARCH');
});
