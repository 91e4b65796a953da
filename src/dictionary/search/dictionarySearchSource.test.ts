import type { DictionarySearchResponse } from '../dictionaryRecords';
import { classifyDictionarySearchIntent } from './dictionarySearchIntent';
import { selectDictionarySearchSource, type DictionarySearchSourceInput } from './dictionarySearchSource';

const word = (lemma: string, matchedBy = 'lemma', ...forms: string[]) => ({
  entry: { lemma, wordStableKey: lemma },
  matchedBy,
  matchedForms: forms.map((surface) => ({ surface })),
});
const answer = (query: string, matches: object[] = []) => ({ query, matches }) as DictionarySearchResponse;
const find = (...matches: object[]) => ({ status: 'hit', data: answer('offline', matches) }) as const;
const found = find(word('Книга'), word('книгообмен'));
const missing = { status: 'miss', data: answer('offline') } as const;
const candidates = [{ headword: '你好', entryStableKey: 'chinese:1' }];
const unavailable = { status: 'unavailable', reason: 'disabled-for-process' } as const;

test.each<{
  text: string;
  state?: Partial<DictionarySearchSourceInput>;
  decision: Partial<ReturnType<typeof selectDictionarySearchSource>>;
}>([
  { text: '', decision: { resolution: 'idle' } },
  { text: 'hello', decision: { resolution: 'resolved' } },
  { text: 'книга', decision: { resolution: 'local-pending' } },
  {
    text: 'книга',
    state: { localWordResult: found, localLoading: true },
    decision: { resolution: 'local-pending' },
  },
  {
    text: 'книга',
    state: { localWordResult: found, remoteDictionaryData: answer('server') },
    decision: { resolution: 'resolved', dictionaryData: found.data },
  },
  {
    text: 'мне',
    state: { localWordResult: find(word('мнение')) },
    decision: {
      resolution: 'resolved',
      dictionaryData: answer('offline', [word('мнение')]),
      shouldQueryDictionary: true,
    },
  },
  {
    text: 'мне',
    state: {
      localWordResult: find(word('мнение')),
      remoteDictionaryData: answer('мне', [word('мнение'), word('я', 'form', 'мне')]),
    },
    decision: {
      resolution: 'resolved',
      dictionaryData: answer('offline', [word('я', 'form', 'мне'), word('мнение')]),
    },
  },
  {
    text: 'книг',
    state: {
      localWordResult: find(word('книга'), word('книгообмен')),
      remoteDictionaryData: answer('книг', [word('книга', 'form', 'книг')]),
    },
    decision: {
      resolution: 'resolved',
      dictionaryData: answer('offline', [word('книга', 'form', 'книг'), word('книгообмен')]),
    },
  },
  {
    text: 'идет',
    state: {
      localWordResult: find(word('идея', 'fuzzyLemma')),
      remoteDictionaryData: answer('идет', [word('идти', 'form', 'идёт')]),
    },
    decision: { resolution: 'resolved', dictionaryData: answer('offline', [word('идти', 'form', 'идёт')]) },
  },
  {
    text: 'молако',
    state: {
      localWordResult: find(word('молоко', 'fuzzyLemma')),
      remoteDictionaryData: answer('молако', [word('молокосос', 'fuzzyLemma')]),
    },
    decision: {
      resolution: 'resolved',
      dictionaryData: answer('offline', [word('молоко', 'fuzzyLemma')]),
    },
  },
  {
    text: 'книга',
    state: { localWordResult: missing },
    decision: { resolution: 'remote-pending', shouldQueryDictionary: true },
  },
  {
    text: 'книга',
    state: { localWordResult: unavailable },
    decision: { resolution: 'remote-pending', shouldQueryDictionary: true },
  },
  {
    text: 'книга',
    state: {
      localWordResult: missing,
      cachedRemoteData: answer('narrowed'),
      remoteDictionaryData: answer('server'),
    },
    decision: { resolution: 'resolved', dictionaryData: answer('narrowed') },
  },
  { text: 'в конце', decision: { resolution: 'remote-pending', shouldQueryDictionary: true } },
  {
    text: '你好',
    state: { localChineseResult: { status: 'hit', data: candidates } },
    decision: { resolution: 'resolved', chineseCandidates: candidates },
  },
  {
    text: '你好',
    state: { localChineseResult: { status: 'miss', data: [] } },
    decision: { resolution: 'resolved' },
  },
  {
    text: '你好',
    state: { localChineseResult: unavailable },
    decision: { resolution: 'remote-pending', shouldQueryDictionary: true },
  },
])('«$text» with $state → $decision', ({ text, state, decision }) => {
  const intent = classifyDictionarySearchIntent(text);
  const { mode, shouldSearchLocalWord, shouldSearchLocalChinese, ...rest } = selectDictionarySearchSource({
    intent,
    localLoading: false,
    ...state,
  });
  expect(rest).toEqual({ shouldQueryDictionary: false, ...decision });
});
