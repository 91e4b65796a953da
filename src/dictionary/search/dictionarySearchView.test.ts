import type { DictionarySearchResponse } from '../dictionaryRecords';
import type { DictionarySearchSourceDecision } from './dictionarySearchSource';
import { resolveDictionarySearchView, type DictionarySearchProgress } from './dictionarySearchView';

const decide = (more: Partial<DictionarySearchSourceDecision>): DictionarySearchSourceDecision => ({
  mode: 'word',
  shouldSearchLocalWord: true,
  shouldSearchLocalChinese: false,
  resolution: 'resolved',
  shouldQueryDictionary: false,
  ...more,
});
const asking = decide({ resolution: 'remote-pending', shouldQueryDictionary: true });
const answer = (more: Partial<DictionarySearchResponse>) =>
  decide({
    dictionaryData: {
      query: '',
      totals: { matches: 0, phraseMatches: 0 },
      coverage: { exhaustive: true },
      matches: [],
      phraseMatches: [],
      ...more,
    },
  });
const found = answer({
  phraseMatches: [{ phraseStableKey: 'p', text: 'кот', normalizedText: 'кот', matchedBy: 'text' }],
});

test.each<Partial<DictionarySearchProgress> & { shown: string; when: string }>([
  { shown: 'blank', when: 'only spaces are typed', text: ' ' },
  { shown: 'loading', when: 'the answer is to an earlier text', isTyping: true },
  { shown: 'loading', when: 'the server has yet to answer', server: 'asking', decision: asking },
  { shown: 'failed', when: 'the server refuses', server: 'failed', decision: asking },
  { shown: 'results', when: 'the server failed, but the device knows', server: 'failed' },
  { shown: 'unconfigured', when: 'the server has no dictionary', decision: answer({ configured: false }) },
  { shown: 'missingWord', when: 'nobody knows the word', decision: answer({}) },
  { shown: 'translation', when: 'nobody knows the phrase', text: 'кот и пёс', decision: answer({}) },
  { shown: 'unsupported', when: 'scripts are mixed', text: 'кот cat', decision: decide({}) },
])('$shown when $when', ({ shown, ...progress }) => {
  const view = resolveDictionarySearchView({
    text: 'кот',
    isTyping: false,
    decision: found,
    server: 'idle',
    ...progress,
  });
  expect(view.kind).toBe(shown);
});
