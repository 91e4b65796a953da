import { getChineseLookupRoute, resolveDictionarySearchDestination } from './dictionaryDestinations';
import {
  getDictionaryTranslationHandoff,
  getTranslationRoutePrefill,
  limitDictionarySearchQuery,
} from './dictionaryQuery';

test('a long text is cut between characters', () => {
  expect(limitDictionarySearchQuery('ж'.repeat(60))).toBe('ж'.repeat(50));
  const cut = limitDictionarySearchQuery('ж'.repeat(49) + '𠮷');
  expect(cut).toBe('ж'.repeat(49));
  expect(() => encodeURIComponent(cut)).not.toThrow();
});

test.each([
  { text: ' книга ', q: 'книга' },
  { text: '\u3000你好\u3000', q: '你好' },
  { text: '\uF900', q: '豈', because: 'a compatibility character looks the same and matches nothing' },
  { text: '你好１２３', q: '你好１２３' },
])('«$text» is searched as «$q»', ({ text, q }) => {
  expect(resolveDictionarySearchDestination(text).params.q).toBe(q);
});

test.each([
  { text: ' 一二三四五六七八 ', q: '一二三四五六七八' },
  { text: '一二三四五六七八九', q: undefined },
  { text: '你好！', q: undefined },
  { text: '', q: undefined },
])('«$text» is the Chinese headword $q', ({ text, q }) => {
  expect(getChineseLookupRoute(text)?.params.q).toBe(q);
});

test.each([
  { query: 'книга', from: 'ru' },
  { query: 'за́мок', from: 'ru' },
  { query: '你好，', from: 'zh' },
  { query: '你好+', from: undefined },
  { query: 'кот cat', from: undefined },
  { query: 'кот猫', from: undefined },
])('a missing «$query» may be translated from $from', ({ query, from }) => {
  const search = { configured: undefined, wordResultCount: 0, phraseResultCount: 0, query } as const;
  expect(getDictionaryTranslationHandoff({ ...search, status: 'resolved' })?.sourceLanguage).toBe(from);
  expect(getDictionaryTranslationHandoff({ ...search, status: 'error' })).toBeUndefined();
  expect(
    getDictionaryTranslationHandoff({ ...search, status: 'resolved', phraseResultCount: 1 }),
  ).toBeUndefined();
});

test.each([
  { params: { sourceLanguage: ['ru'], targetLanguage: 'zh', text: 'кот' }, from: 'ru', text: 'кот' },
  { params: { sourceLanguage: 'en', targetLanguage: 'zh' }, from: 'zh', text: '' },
])('the route $params translates «$text» from $from', ({ params, from, text }) => {
  expect(getTranslationRoutePrefill(params)).toMatchObject({ sourceLanguage: from, text });
});
