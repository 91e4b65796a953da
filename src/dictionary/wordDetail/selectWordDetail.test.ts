/*
 * Checks which headword of an answer is shown for the parameters of the page. The two sample words
 * are spelled alike and differ in key and stress, so picking by text and picking by key give
 * different results.
 */
import type { DictionaryDetailResponse, GrammarStructuredDetail } from '../dictionaryRecords';
import { selectWordDetail } from './selectWordDetail';

/**
 * Fills in what the type requires; the samples vary only in lemma, key and stress.
 */
const word = (lemma: string, wordStableKey: string, stress = lemma): GrammarStructuredDetail => ({
  lemma,
  wordStableKey,
  stress,
  partOfSpeech: 'noun',
  sections: [],
  warnings: [],
  source: { files: [] },
});
const castle = word('замок', 'castle', 'за́мок');
const lock = word('замок', 'lock', 'замо́к');

// Without a key the answer's query must match the text, with case ignored, and the first word is
// taken. With a key that check is skipped, so even an empty query finds the lock. "зам" fails the
// check and has no key to fall back on.
test.each([
  { query: 'Замок', params: { q: 'замок' }, shown: 'castle', because: 'nothing tells the two apart' },
  {
    query: 'замок',
    params: { q: 'замок', wordStableKey: 'lock' },
    shown: 'lock',
    because: 'its key is given',
  },
  { query: '', params: { q: '', wordStableKey: 'lock' }, shown: 'lock', because: 'the key alone will do' },
  { query: 'зам', params: { q: 'замок' }, shown: undefined, because: 'it answers another query' },
])('the answer to «$query» shows $shown for $params, because $because', ({ query, params, shown }) => {
  const selected = selectWordDetail({ query, details: [castle, lock] }, params);
  expect(selected?.detail.wordStableKey).toBe(shown);
});

test('an answer may hold a single detail, and tell the form that was looked up', () => {
  // The empty list makes the single detail count instead. The surface is handed on as the
  // inflected form because the match is of type "form".
  const answer: DictionaryDetailResponse = {
    query: 'замком',
    detail: lock,
    details: [],
    lookupMatch: { type: 'form', surface: 'замком' },
  };
  expect(selectWordDetail(answer, { q: 'замком' })).toMatchObject({ detail: lock, inflectedForm: 'замком' });
});
