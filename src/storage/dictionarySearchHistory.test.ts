import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import {
  buildDictionaryChineseSearchHistoryItem,
  buildDictionaryPhraseSearchHistoryItem,
  buildDictionarySearchHistoryItem,
  clearDictionarySearchHistory,
  getDictionarySearchHistory,
  saveDictionarySearchHistoryItem,
} from './dictionarySearchHistory';

function word({
  lemma = 'дом',
  wordStableKey = '',
  subtitle = '房子',
  updatedAt = 1,
  paradigmId = '7',
} = {}) {
  return buildDictionarySearchHistoryItem({
    lemma,
    partOfSpeechLabel: '名词',
    routeParams: { paradigmId, partOfSpeech: 'noun', q: lemma, sourceFile: 'nouns', wordStableKey },
    subtitle,
    updatedAt,
  });
}

const readLemmas = async () => (await getDictionarySearchHistory()).map((item) => item.lemma);

beforeEach(clearDictionarySearchHistory);

test('of 21 searches the newest 20 remain, newest first', async () => {
  for (let place = 1; place <= 21; place += 1) {
    await saveDictionarySearchHistoryItem(word({ lemma: `слово ${place}`, updatedAt: place }));
  }

  const lemmas = await readLemmas();
  expect(lemmas).toHaveLength(20);
  expect(lemmas[0]).toBe('слово 21');
  expect(lemmas).not.toContain('слово 1');
});

test('every kind of entry comes back as it was saved', async () => {
  const match = {
    phraseStableKey: 'phrase:ru:bkrs:v2:x',
    text: ' доброе утро ',
    normalizedText: 'доброе утро',
    definitionPreview: null,
    source: 'BKRS',
  };
  const items = [
    buildDictionaryChineseSearchHistoryItem('早上', 3),
    buildDictionaryPhraseSearchHistoryItem(match, 2),
    word({ wordStableKey: 'word:ru:mawo:v2:x', updatedAt: 1 }),
  ];
  for (const item of [...items].reverse()) await saveDictionarySearchHistoryItem(item);

  expect(await getDictionarySearchHistory()).toEqual(items);
  expect(items[1]).toMatchObject({
    lemma: 'доброе утро',
    subtitle: '暂无简明释义 · 点开查看',
    phraseMatch: { source: 'BKRS' },
  });
});

test.each([
  { one: word({ lemma: 'Ёлка ' }), other: word({ lemma: 'елка' }), same: true },
  { one: word({ wordStableKey: 'local:1' }), other: word({ wordStableKey: '' }), same: true },
  {
    one: word({ wordStableKey: 'word:1' }),
    other: word({ wordStableKey: 'word:1', lemma: 'x' }),
    same: true,
  },
  { one: word({ paradigmId: '1' }), other: word({ paradigmId: '2' }), same: false },
  {
    // The second character looks the same, but is a compatibility form.
    one: buildDictionaryChineseSearchHistoryItem('金'),
    other: buildDictionaryChineseSearchHistoryItem(' \uF90A '),
    same: true,
  },
])('$one.dedupeKey and $other.dedupeKey are one entry: $same', ({ one, other, same }) => {
  expect(one.dedupeKey === other.dedupeKey).toBe(same);
});

test.each([
  { subtitle: '释义命中 · 房子', shown: '释义 · 房子' },
  { subtitle: '词形命中', shown: '词形' },
  { subtitle: '词形命中率', shown: '词形命中率' },
  { subtitle: '  ', shown: '暂无简明释义 · 点开查看' },
])('"$subtitle" is shown as "$shown"', ({ subtitle, shown }) => {
  expect(word({ subtitle }).subtitle).toBe(shown);
});

test('rows of an early version are still read, and broken ones are passed over', async () => {
  await saveDictionarySearchHistoryItem(word({ lemma: 'сад' }));
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  const payloads = [
    '{"paradigmId":"1","partOfSpeech":"noun","q":"лес","sourceFile":"nouns","wordStableKey":"local:5"}',
    'null',
    '{"kind":"chinese"}',
    '{"kind":',
  ];
  for (const [place, payload] of payloads.entries()) {
    await database.runAsync('insert into dictionary_search_history values (?, ?, ?, ?, ?, ?)', [
      `old ${place}`,
      'лес',
      '名词',
      '森林',
      payload,
      100 + place,
    ]);
  }

  const history = await getDictionarySearchHistory();

  expect(history.map((item) => item.lemma)).toEqual(['лес', 'сад']);
  expect(history[0]).toMatchObject({ kind: 'word', routeParams: { q: 'лес', wordStableKey: '' } });
});
