import type { DictionaryWordEntry, DictionaryWordMatch, GrammarStructuredDetail } from '../dictionaryRecords';
import {
  buildGrammarResultBlocks,
  findSelectedGrammarResultBlock,
  resultBlockPartOfSpeech,
  resultBlockSubtitle,
} from './dictionaryResultBlocks';
import { grammarHeadwordGroupKey } from './headwordGroups';

type Found = Partial<DictionaryWordMatch> & { means?: string };

function find(lemma: string, entry: Partial<DictionaryWordEntry> = {}, { means, ...found }: Found = {}) {
  const translations = means
    ? [
        {
          source: 'BKRS',
          sourceFile: 'x',
          direction: 'ru-zh',
          headword: lemma,
          definitions: [{ text: means }],
          examples: [],
          references: [],
        },
      ]
    : [];
  const match: DictionaryWordMatch = {
    entry: {
      lemma,
      partOfSpeech: '',
      partOfSpeechCode: 'noun',
      sourceFile: 'x',
      attributes: {},
      forms: [],
      translations,
      ...entry,
    },
    matchedBy: 'lemma',
    matchedForms: [],
    ...found,
  };
  return match;
}

function buildDetail(lemma: string, detail: Partial<GrammarStructuredDetail> = {}): GrammarStructuredDetail {
  return { lemma, partOfSpeech: 'noun', sections: [], warnings: [], source: { files: [] }, ...detail };
}

test('homographs with one stress are one headword; another stress or a capital makes another', () => {
  const blocks = buildGrammarResultBlocks(
    [
      find('печь', { partOfSpeechCode: 'verb' }, { means: '烤' }),
      find('замок', { stress: 'за́мок' }),
      find('печь'),
      find('замок', { stress: 'замо́к' }),
      find('Печь'),
    ],
    [],
  );
  expect(blocks.map((block) => `${block.match?.entry.lemma} ${resultBlockPartOfSpeech(block)}`)).toEqual([
    'печь 动词 · 名词',
    'замок 名词',
    'замок 名词',
    'Печь 名词',
  ]);
});

test.each([
  { lemma: 'Москва', key: 'ru:москва:title:' },
  { lemma: 'СССР', key: 'ru:ссср:upper:' },
  { lemma: 'МосКва', key: 'ru:москва:mixed:' },
  { lemma: 'abc', key: 'ru:abc:none:' },
  { lemma: 'Ёж', key: 'ru:еж:title:1:\u0308' },
])('the headword $lemma is $key', ({ lemma, key }) => {
  expect(grammarHeadwordGroupKey({ lemma })).toBe(key);
});

test.each([
  { match: find('книга', {}, { means: '书' }), subtitle: '书' },
  {
    match: find('книга', {}, { means: '书', matchedBy: 'form', matchedForms: [{ surface: 'книги' }] }),
    subtitle: '词形 · книги · 书',
  },
  { match: find('книга', {}, { matchedBy: 'form', matchedText: 'книги' }), subtitle: '' },
  {
    match: find('молоко', {}, { means: '奶', matchedBy: 'fuzzyLemma', correctedFrom: 'Молако' }),
    subtitle: '拼写修正 · Молако → молоко · 奶',
  },
  {
    match: find('книга', {}, { means: '书', matchedBy: 'chineseHeadword', matchedHeadword: ' 书本 ' }),
    subtitle: '汉俄词典 · 书本',
  },
])('a word found by $match.matchedBy says «$subtitle»', ({ match, subtitle }) => {
  expect(resultBlockSubtitle({ key: '', match, variants: [match] })).toBe(subtitle);
});

test('the details of one headword become one, each under its own name', () => {
  const [block, other, ...rest] = buildGrammarResultBlocks(
    [find('печь'), find('печь', { partOfSpeechCode: 'verb' })],
    [
      buildDetail('печь', {
        wordStableKey: 'b',
        partOfSpeech: 'verb',
        sections: [{ key: 'forms', title: '变位', groups: [] }],
        relations: [{ type: 'synonym', targetLemma: 'жарить', targetPartOfSpeech: 'verb' }],
        translations: find('печь', {}, { means: '烤' }).entry.translations,
      }),
      buildDetail('печь', {
        wordStableKey: 'a',
        sections: [{ key: 'forms', title: '变格', groups: [] }],
        relations: [{ relationType: 'synonym', targetLemma: 'жарить', targetPartOfSpeech: 'verb' }],
        translations: find('печь', {}, { means: '炉子' }).entry.translations,
      }),
      buildDetail('печка'),
    ],
  );
  expect(block?.detail).toMatchObject({
    wordStableKey: 'a',
    displayPartOfSpeechLabel: '动词 · 名词',
    sections: [
      { key: 'b:forms', title: '动词 · 变位' },
      { key: 'a:forms', title: '名词 · 变格' },
    ],
    relations: [{ type: 'synonym' }],
    translations: [{ definitions: [{ text: '烤' }, { text: '炉子' }] }],
  });
  expect(other?.detail?.lemma).toBe('печка');
  expect(rest).toEqual([]);
});

describe('a route picks its block', () => {
  const castle = buildDetail('замок', {
    stress: 'за́мок',
    wordStableKey: 'castle',
    source: { files: ['n1'] },
  });
  const lock = buildDetail('замок', { stress: 'замо́к', wordStableKey: 'lock', source: { files: ['n2'] } });
  const oven = buildDetail('печь', { stress: 'печь', wordStableKey: 'oven', paradigmId: '7' });
  const bake = buildDetail('печь', { stress: 'пе́чь', wordStableKey: 'bake', partOfSpeech: 'verb' });
  const blocks = buildGrammarResultBlocks([], [castle, lock, oven, bake]);

  test.each([
    { params: { q: 'замок', wordStableKey: 'lock' }, picked: 'lock' },
    { params: { q: 'замок', sourceFile: 'n2', wordStableKey: 'gone' }, picked: 'lock' },
    { params: { q: 'Печь', paradigmId: 'none', partOfSpeech: 'verb' }, picked: 'bake' },
    {
      params: { q: 'печь', partOfSpeech: 'verb', sourceFile: 'mobile-dictionary-index' },
      picked: 'bake',
      because: 'no answer names the offline index as its source',
    },
    { params: { q: 'дом' }, picked: 'castle', because: 'nothing fits, so the first must do' },
  ])('$params → $picked', ({ params, picked }) => {
    expect(findSelectedGrammarResultBlock(blocks, params)?.detail?.wordStableKey).toBe(picked);
  });
});
