import type { DictionarySearchResponse } from '../dictionaryRecords';
import { getLocalPrefixSearchResult } from './narrowDictionarySearch';

const word = (lemma: string, ...forms: string[]) => ({
  entry: { lemma },
  matchedForms: forms.map((surface) => ({ surface })),
});
const phrase = (text: string, matchedBy = 'contains') => ({
  text,
  normalizedText: text,
  phraseStableKey: text,
  matchedBy,
});

function answer(query: string, parts: object = {}): DictionarySearchResponse {
  return {
    query,
    coverage: { exhaustive: true },
    matches: [word('кни́га'), word('книга', 'книги', 'книгу'), word('книжный'), word('книжка', 'книгах')],
    phraseMatches: [
      phrase('по книге'),
      phrase('в книге'),
      phrase('книга', 'text'),
      phrase('книге быть', 'text'),
    ],
    ...parts,
  } as unknown as DictionarySearchResponse;
}

test('a longer word keeps the words that still fit, by themselves or by a form', () => {
  const narrowed = getLocalPrefixSearchResult({ mode: 'word', response: answer('Кни') }, ' книг', 'word');
  expect(narrowed).toMatchObject({ query: 'книг', totals: { matches: 2, phraseMatches: 0 } });
  expect(narrowed?.matches).toEqual([word('книга', 'книги', 'книгу'), word('книжка', 'книгах')]);
});

test('a longer phrase keeps the phrases that hold it, the closest first', () => {
  const response = answer('в к', {
    phraseMatches: ['в книге язык', 'в книге ёлка', 'и в книге', 'в книге'].map((text) => phrase(text)),
  });
  const narrowed = getLocalPrefixSearchResult({ mode: 'phrase', response }, 'в книге', 'phrase');
  expect(narrowed?.phraseMatches.map(({ text }) => text)).toEqual([
    'в книге',
    'и в книге',
    'в книге ёлка',
    'в книге язык',
  ]);
});

test.each([
  { query: 'кн', because: 'shorter' },
  { query: 'кни', because: 'the same' },
  { query: 'кна', because: 'another word' },
  { query: 'книга о', because: 'a phrase now' },
  { query: 'книга!', because: 'the server reads signs in its own way' },
  { query: 'книга', coverage: { exhaustive: false }, because: 'the answer was cut' },
])('«$query» after «кни» needs a new search: $because', ({ query, coverage }) => {
  const response = answer('кни', coverage && { coverage });
  expect(getLocalPrefixSearchResult({ mode: 'word', response }, query, 'word')).toBeUndefined();
});
