import type { QueryClient } from '@tanstack/react-query';

import {
  buildVocabStatusQuery,
  dictionaryQueryKeys,
  saveUserVocabEntry,
  type VocabReviewContext,
} from '@/dictionary';
import type { SignedInLearner } from '@/session/asker';
import {
  type BeginnerItem,
  buildBeginnerFavoriteStatusQuery,
  buildWordbookFavoriteStatusQuery,
  refreshStudyProgress,
  vocabQueryKeys,
  type WordbookItem,
} from '../vocabQueries';
import { writeFavorite } from '../writeFavorite';

type VocabularyBookEntry = {
  wordStableKey: string;
  idempotencyKey: string;
  reviewContext: VocabReviewContext;
};

/** Puts a word that was answered wrongly into the vocabulary book, and lets the favourite button know. */
export async function keepInVocabularyBook(
  queryClient: QueryClient,
  learner: SignedInLearner,
  entry: VocabularyBookEntry,
): Promise<void> {
  const status = await saveUserVocabEntry(learner.accessToken, entry);
  const { queryKey } = buildVocabStatusQuery('word', learner, entry.wordStableKey);
  queryClient.setQueryData(queryKey, status);
}

/** The same for what is kept as a favourite of its source, or no longer. Answers which of the two the server says. */
export async function changeFavorite(
  queryClient: QueryClient,
  learner: SignedInLearner,
  item: WordbookItem | BeginnerItem,
  isFavorite: boolean,
  idempotencyKey: string,
): Promise<boolean> {
  const status = await writeFavorite(learner.accessToken, item, isFavorite, idempotencyKey);
  const { queryKey } =
    'vocabularyItemId' in item
      ? buildBeginnerFavoriteStatusQuery(learner, item)
      : buildWordbookFavoriteStatusQuery(learner, item);
  queryClient.setQueryData<unknown>(queryKey, status);
  return status.favorited;
}

/** Whether something is a favourite by now: for when the answer to a change was lost. */
export async function readFavorite(
  queryClient: QueryClient,
  learner: SignedInLearner,
  item: WordbookItem | BeginnerItem,
): Promise<boolean> {
  const anew = { staleTime: 0, meta: { suppressGlobalError: true } };
  const status = await ('vocabularyItemId' in item
    ? queryClient.fetchQuery({ ...buildBeginnerFavoriteStatusQuery(learner, item), ...anew })
    : queryClient.fetchQuery({ ...buildWordbookFavoriteStatusQuery(learner, item), ...anew }));
  return status.favorited;
}

/** Once a word was kept, or no longer is: lists of words tell of it, and so do wordbooks. */
export function refreshKeptWords(queryClient: QueryClient, userId: string): void {
  void queryClient.invalidateQueries({ queryKey: dictionaryQueryKeys.vocabEntries('word', userId) });
  void queryClient.invalidateQueries({ queryKey: vocabQueryKeys.favorites(userId) });
  refreshStudyProgress(queryClient, userId);
}
