import ExpoSQLite from '../../../test/ExpoSQLite';
import { installOfflineDictionary } from '../../../test/offlineDictionary';
import {
  retryMobileDictionaryIndexInitialization,
  searchInstalledLocalChineseHeadwords,
  searchInstalledLocalDictionaryIndex,
  skipMobileDictionaryIndexForCurrentProcess,
} from './mobileDictionaryIndex';

jest.mock('expo-asset', () => jest.requireActual('../../../test/sqliteAssets'));
jest.mock('expo-file-system/legacy', () => jest.requireActual('../../../test/sqliteAssets'));

const INSTALLED = './mobile-dictionary-index-v12.db';
const change = (sql: string) => sqliteFiles.get(INSTALLED)?.exec(sql);
const onInstallStart = jest.fn();
/** What happens at a start: the index remembers nothing of the time before. */
const start = () => retryMobileDictionaryIndexInitialization({ onInstallStart });

beforeEach(async () => {
  onInstallStart.mockClear();
  await installOfflineDictionary();
  sqliteFiles.set('./asset.db', sqliteFiles.get(INSTALLED)!);
  await installOfflineDictionary();
});

describe('the dictionary is written', () => {
  test.each([
    { installed: 'this version', sql: '', times: 0 },
    { installed: 'nothing', sql: 'drop table dictionary_index_meta', times: 1 },
    {
      installed: 'another schema',
      sql: `update dictionary_index_meta set value = '11' where key = 'schemaVersion'`,
      times: 1,
    },
    {
      installed: 'fewer words',
      sql: `update dictionary_index_meta set value = 'starter-old' where key = 'dataVersion'`,
      times: 1,
    },
    {
      installed: 'an unfinished copy',
      sql: `delete from dictionary_index_meta where key = 'dataVersion'`,
      times: 1,
    },
  ])('$times times over $installed', async ({ sql, times }) => {
    change(sql);
    expect(await start()).toBe(true);
    expect(onInstallStart).toHaveBeenCalledTimes(times);
    expect((await searchInstalledLocalDictionaryIndex('книга')).status).toBe('hit');
  });
});

test('without room for a newer dictionary the old one serves', async () => {
  change(`update dictionary_index_meta set value = 'starter-old' where key = 'dataVersion'`);
  jest.spyOn(ExpoSQLite, 'importAssetDatabaseAsync').mockRejectedValueOnce(new Error('disk full'));
  expect(await start()).toBe(true);
  expect((await searchInstalledLocalDictionaryIndex('книга')).status).toBe('hit');
});

test('without room for the dictionary look-ups are left to the server, until it can be written', async () => {
  change('drop table dictionary_index_meta');
  const copy = jest.spyOn(ExpoSQLite, 'importAssetDatabaseAsync').mockRejectedValue(new Error('disk full'));
  expect(await start()).toBe(false);
  expect(await searchInstalledLocalDictionaryIndex('книга')).toMatchObject({
    reason: 'index-initialization-failed',
  });
  skipMobileDictionaryIndexForCurrentProcess();
  expect(await searchInstalledLocalDictionaryIndex('книга')).toMatchObject({
    reason: 'disabled-for-process',
  });

  copy.mockRestore();
  expect(await start()).toBe(true);
  expect((await searchInstalledLocalDictionaryIndex('книга')).status).toBe('hit');
});

describe('with the dictionary installed', () => {
  beforeEach(start);

  const findWords = async (query: string) => {
    const result = await searchInstalledLocalDictionaryIndex(query);
    return 'data' in result ? result.data : result;
  };

  test('words are found by their beginning, with what they mean', async () => {
    const answer = await findWords(' Кни');
    expect(answer).toMatchObject({ query: 'Кни', coverage: { exhaustive: true } });
    const lemmas = 'matches' in answer && answer.matches.map(({ entry }) => entry.lemma);
    expect(lemmas).toEqual([...(lemmas || [])].sort());
    expect(answer).toMatchObject({
      matches: expect.arrayContaining([
        expect.objectContaining({
          matchedBy: 'lemma',
          entry: expect.objectContaining({
            lemma: 'книга',
            stress: 'кни́га',
            partOfSpeech: '名词',
            partOfSpeechCode: 'noun',
            translations: [expect.objectContaining({ definitions: [{ text: expect.stringMatching('书') }] })],
          }),
        }),
      ]),
    });
  });

  test.each([
    { typed: 'а', word: 'а', because: 'names are sorted before it' },
    { typed: 'мед', word: 'мёд', because: '«ё» is sorted last' },
  ])('the typed word «$word» comes first, though $because', async ({ typed, word }) => {
    const answer = await findWords(typed);
    expect('matches' in answer && answer.matches[0]?.entry.lemma).toBe(word);
  });

  test('a full list says that there may be more', async () => {
    expect(await findWords('к')).toMatchObject({ totals: { matches: 20 }, coverage: { exhaustive: false } });
  });

  test('a misspelled word finds the right one first, and says what was typed', async () => {
    expect(await findWords('Молако ')).toMatchObject({
      matches: [{ entry: { lemma: 'молоко' }, matchedBy: 'fuzzyLemma', correctedFrom: 'Молако' }],
    });
  });

  test.each([
    { query: 'Ёлка', status: 'hit' },
    { query: 'щщ', status: 'miss' },
    { query: 'щщщщ', status: 'miss' },
    { query: 'как дела', status: 'miss' },
    { query: '2-й', status: 'unsupported' },
    { query: "д'Артаньян", status: 'unsupported' },
    { query: 'дом%', status: 'unsupported' },
    { query: '你', status: 'unsupported' },
  ])('the word «$query»: $status', async ({ query, status }) => {
    expect((await searchInstalledLocalDictionaryIndex(query)).status).toBe(status);
  });

  test.each([
    { query: ' 你', status: 'hit' },
    { query: '龘', status: 'miss' },
    { query: '一二三四五六七八九', status: 'unsupported' },
    { query: '你ok', status: 'unsupported' },
  ])('the Chinese «$query»: $status', async ({ query, status }) => {
    expect((await searchInstalledLocalChineseHeadwords(query)).status).toBe(status);
  });

  test('the exact Chinese headword comes first, then the shorter ones', async () => {
    const result = await searchInstalledLocalChineseHeadwords('书');
    const headwords = 'data' in result ? result.data.map(({ headword }) => headword) : [];
    expect(headwords[0]).toBe('书');
    expect(headwords).toEqual([...headwords].sort((a, b) => a.length - b.length));
  });
});
