import type { DictionarySearchResponse } from '../dictionaryRecords';
import { classifyDictionarySearchIntent } from './dictionarySearchIntent';
import { selectDictionarySearchSource, type DictionarySearchSourceInput } from './dictionarySearchSource';

const answer = (query: string) => ({ query }) as DictionarySearchResponse;
const found = { status: 'hit', data: answer('offline') } as const;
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
