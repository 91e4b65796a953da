import { getDictionaryTranslationHandoff, type TranslationDirection } from './dictionaryQuery';
import type { DictionaryPhraseMatch } from '../dictionaryRecords';
import { buildGrammarResultBlocks, type DictionaryResultBlock } from '../entryTexts/dictionaryResultBlocks';
import { classifyDictionarySearchIntent } from './dictionarySearchIntent';
import type { DictionarySearchSourceDecision } from './dictionarySearchSource';
import { getMissingRussianWordExternalLookupEntry, type ExternalLookupAction } from './missingRussianWord';
import type { LocalChineseHeadwordCandidate } from '../offlineIndex/localDictionaryRecords';

/** What stands below the search field. */
export type DictionarySearchView =
  | { kind: 'blank' }
  | { kind: 'loading' }
  | { kind: 'failed' }
  /** The server has no dictionary. */
  | { kind: 'unconfigured' }
  | { kind: 'candidates'; candidates: LocalChineseHeadwordCandidate[] }
  | { kind: 'results'; words: DictionaryResultBlock[]; phrases: DictionaryPhraseMatch[] }
  | { kind: 'missingWord'; actions: ExternalLookupAction[] }
  | { kind: 'translation'; direction: TranslationDirection }
  | { kind: 'unsupported' }
  | { kind: 'missing' };

export type DictionarySearchProgress = {
  text: string;
  /** The decision below is about an earlier text. */
  isTyping: boolean;
  decision: DictionarySearchSourceDecision;
  server: 'idle' | 'asking' | 'failed';
};

export function resolveDictionarySearchView({
  text,
  isTyping,
  decision,
  server,
}: DictionarySearchProgress): DictionarySearchView {
  const intent = classifyDictionarySearchIntent(text);
  const { resolution, dictionaryData: data, chineseCandidates } = decision;
  if (intent.kind === 'empty') return { kind: 'blank' };
  if (isTyping || resolution === 'local-pending') return { kind: 'loading' };
  if (chineseCandidates?.length) return { kind: 'candidates', candidates: chineseCandidates };
  if (resolution === 'remote-pending') {
    if (server === 'asking') return { kind: 'loading' };
    if (server === 'failed') return { kind: 'failed' };
  }
  if (data?.configured === false) return { kind: 'unconfigured' };

  const words = buildGrammarResultBlocks(data?.matches ?? [], []);
  const phrases = data?.phraseMatches ?? [];
  if (words.length + phrases.length > 0) return { kind: 'results', words, phrases };

  const isResolved = resolution === 'resolved';
  const nothingFound = { configured: data?.configured, wordResultCount: 0, phraseResultCount: 0 };
  const outside = getMissingRussianWordExternalLookupEntry({ resolved: isResolved, intent, ...nothingFound });
  if (outside) return { kind: 'missingWord', actions: outside.actions };
  const direction = getDictionaryTranslationHandoff({
    status: isResolved ? 'resolved' : 'idle',
    query: intent.query,
    ...nothingFound,
  });
  if (direction) return { kind: 'translation', direction };
  return { kind: intent.kind === 'unsupported' ? 'unsupported' : 'missing' };
}
