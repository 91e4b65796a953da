import type { DictionarySearchMode } from './dictionaryApi';
import type { DictionaryGenerationRequest, EntryKind } from './dictionaryRecords';

const VOCAB_AREAS = { word: 'vocab', phrase: 'phrase-vocab' } as const;

/** All that the dictionary keeps in the cache, but for the grammar guide. */
export const dictionaryQueryKeys = {
  offlineSearch: (mode: 'word' | 'chinese', query: string) =>
    ['dictionary', 'mobile-index', mode, query] as const,
  serverSearch: (mode: DictionarySearchMode | undefined, query: string) =>
    ['dictionary', 'grammarengine', mode, query] as const,
  chineseLookup: (query: string) => ['dictionary', 'chinese-lookup', 'chinese', query] as const,

  word: (q: string, wordStableKey: string) =>
    ['dictionary', 'grammarengine', 'detail', q, wordStableKey || undefined] as const,
  aiExplanations: ['dictionary', 'grammarengine', 'ai-explanation'] as const,
  aiExplanation: (userId: string, wordStableKey: string) =>
    [...dictionaryQueryKeys.aiExplanations, userId, wordStableKey] as const,
  phrase: (phraseStableKey: string) => ['dictionary', 'phrase', 'detail', phraseStableKey] as const,

  generation: (kind: EntryKind, userId: string, { query, source }: DictionaryGenerationRequest) =>
    [
      'dictionary',
      `missing-${kind}-generation`,
      userId,
      query,
      source?.collectionId,
      source?.collectionItemId,
    ] as const,

  /** All lists of one learner. */
  vocabEntries: (book: EntryKind, userId: string) =>
    ['dictionary', VOCAB_AREAS[book], 'entries', userId] as const,
  vocabStatus: (book: EntryKind, userId: string, stableKey: string) =>
    ['dictionary', VOCAB_AREAS[book], 'status', userId, stableKey] as const,
};
