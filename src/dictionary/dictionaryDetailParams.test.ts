import { buildDictionaryDetailParams } from './dictionaryDetailParams';
import type { DictionaryWordMatch, GrammarStructuredDetail } from './dictionaryRecords';

function find(found: Partial<DictionaryWordMatch>, wordStableKey = 'word:1'): DictionaryWordMatch {
  const entry = { lemma: 'книга', partOfSpeechCode: 'noun', sourceFile: 'n1', wordStableKey };
  return { entry, matchedBy: 'lemma', matchedForms: [], ...found } as unknown as DictionaryWordMatch;
}

const byForm = find({ matchedBy: 'form', matchedForms: [{ surface: 'книги' }] });
const detail = { lemma: 'кот', paradigmId: '3', source: { files: ['n2'] } } as GrammarStructuredDetail;

test.each([
  {
    block: { match: byForm, variants: [byForm] },
    params: {
      q: 'книга',
      lookupForm: 'книги',
      partOfSpeech: 'noun',
      wordStableKey: 'word:1',
      paradigmId: 'none',
    },
  },
  { block: { match: byForm, variants: [byForm, find({})] }, params: { partOfSpeech: '', wordStableKey: '' } },
  { block: { match: find({}, 'local:1') }, params: { wordStableKey: '' } },
  { block: { detail }, params: { q: 'кот', paradigmId: '3', partOfSpeech: '', sourceFile: 'n2' } },
])('a result opens with $params', ({ block, params }) => {
  expect(buildDictionaryDetailParams({ key: '', ...block })).toMatchObject(params);
});
