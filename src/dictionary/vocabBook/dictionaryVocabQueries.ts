/*
 * Lets code that holds just an entry kind work with words and phrases alike. One table gives each
 * kind its calls, its failure message and its session key, and the status query picks its fetch
 * function from that table.
 */
import { queryOptions, skipToken } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import type { EntryKind } from '../dictionaryRecords';
import {
  fetchUserPhraseVocabStatus,
  fetchUserVocabStatus,
  removeUserPhraseVocabEntry,
  removeUserVocabEntry,
  saveUserPhraseVocabEntry,
  saveUserVocabEntry,
} from './dictionaryVocabApi';

/**
 * The satisfies clause makes the compiler demand a row for each EntryKind, while the rows keep
 * their exact types.
 */
export const vocabBooks = {
  word: {
    keySession: 'dictionary-vocab',
    failureMessage: '生词本同步失败，请稍后再试。',
    fetchStatus: fetchUserVocabStatus,
    // Packs the arguments into a request body, so that save can be called with the same three
    // arguments as remove.
    save: (accessToken: string, wordStableKey: string, idempotencyKey: string) =>
      saveUserVocabEntry(accessToken, { wordStableKey, idempotencyKey }),
    remove: removeUserVocabEntry,
  },
  phrase: {
    keySession: 'dictionary-phrase-vocab',
    failureMessage: '短语生词本同步失败，请稍后重试。',
    fetchStatus: fetchUserPhraseVocabStatus,
    save: (accessToken: string, phraseStableKey: string, idempotencyKey: string) =>
      saveUserPhraseVocabEntry(accessToken, { phraseStableKey, idempotencyKey }),
    remove: removeUserPhraseVocabEntry,
  },
} as const satisfies Record<EntryKind, unknown>;

const STATUS_STALE_AFTER_MS = 30_000;

export function buildVocabStatusQuery(book: EntryKind, { userId, accessToken }: Asker, stableKey: string) {
  // Without a token or a stable key, skipToken keeps the query from running. The user id in the
  // key keeps the cached statuses of different users apart.
  return queryOptions({
    queryKey: dictionaryQueryKeys.vocabStatus(book, userId, stableKey),
    queryFn:
      accessToken && stableKey
        ? ({ signal }) => vocabBooks[book].fetchStatus(accessToken, stableKey, signal)
        : skipToken,
    staleTime: STATUS_STALE_AFTER_MS,
  });
}
