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

/** The same for a word that is kept as a favourite of its source. */
export async function keepAsFavorite(
  queryClient: QueryClient,
  learner: SignedInLearner,
  item: WordbookItem | BeginnerItem,
  idempotencyKey: string,
): Promise<void> {
  const status = await writeFavorite(learner.accessToken, item, true, idempotencyKey);
  const { queryKey } =
    'vocabularyItemId' in item
      ? buildBeginnerFavoriteStatusQuery(learner, item)
      : buildWordbookFavoriteStatusQuery(learner, item);
  queryClient.setQueryData<unknown>(queryKey, status);
}

/** What is asked for anew once a word was kept, or no longer is. */
export const getKeptWordKeys = (userId: string) => [
  dictionaryQueryKeys.vocabEntries('word', userId),
  vocabQueryKeys.favorites(userId),
  vocabQueryKeys.allLessons,
  vocabQueryKeys.activeWordbooks(userId),
];
