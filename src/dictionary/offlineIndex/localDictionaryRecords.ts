import type { DictionarySearchResponse } from '../dictionaryRecords';

/** The outcome of a look-up in the offline index. It never throws. */
export type LocalDictionarySearchResult<Data = DictionarySearchResponse> =
  /** A miss carries the empty answer. */
  | { status: 'hit' | 'miss'; data: Data }
  /** The index has no entries of this kind. */
  | { status: 'unsupported'; reason: 'unsupported-query' }
  /** Switched off until the next start, or not to be installed. */
  | { status: 'unavailable'; reason: 'disabled-for-process' }
  | { status: 'unavailable'; reason: 'index-initialization-failed'; error: string }
  | { status: 'error'; error: string };

export type LocalChineseHeadwordCandidate = { headword: string; entryStableKey: string };
