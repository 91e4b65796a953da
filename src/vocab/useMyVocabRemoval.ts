import { type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query';

import { dictionaryQueryKeys, removeUserPhraseVocabEntry, removeUserVocabEntry } from '@/dictionary';
import { useAsker } from '@/session/asker';
import { isToldElsewhere } from '@/session/requestErrors';
import { useAppToast } from '@/ui/AppToast';
import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { describeListFailure, getEntryKey, type MyVocabEntry } from './myVocabLists';
import { vocabQueryKeys } from './vocabQueries';
import type { WordbookFavoriteItem } from './vocabRecords';
import { writeFavorite } from './writeFavorite';

/** Takes an entry off its list. It counts as running until the lists are up to date again. */
export function useMyVocabRemoval(onRemoved: (entry: MyVocabEntry) => void) {
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const { userId, accessToken } = useAsker();

  const removing = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn(entry: MyVocabEntry) {
      if (!accessToken) throw new Error('missing-auth');
      return remove(accessToken, entry);
    },
    onSuccess(status, entry) {
      onRemoved(entry);
      // Some buttons show what is known here, without asking.
      queryClient.setQueryData(getStatusKey(userId, entry), status);
      const stale = listStaleKeys(userId, entry);
      return Promise.all(stale.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
    },
    onError(failure, { kind }) {
      if (!isToldElsewhere(failure)) showToast(describeListFailure(kind, failure), { tone: 'error' });
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(removing.mutateAsync);
  const entry = isPending ? removing.variables : undefined;

  return { remove: (target: MyVocabEntry) => void mutate(target), pendingKey: entry && getEntryKey(entry) };
}

function remove(accessToken: string, { kind, item }: MyVocabEntry): Promise<unknown> {
  if (kind === 'dictionary') {
    const { wordStableKey } = item;
    const key = createIdempotencyKey('remove-vocab-entry', wordStableKey);
    return removeUserVocabEntry(accessToken, wordStableKey, key);
  }
  if (kind === 'phrase') {
    const { phraseStableKey } = item;
    const key = createIdempotencyKey('remove-phrase-vocab-entry', phraseStableKey);
    return removeUserPhraseVocabEntry(accessToken, phraseStableKey, key);
  }
  const key = createIdempotencyKey('remove-wordbook-favorite', item.collectionItemId);
  return writeFavorite(accessToken, findFavorite(item), false, key);
}

/** Favourites from the beginner village are kept there. */
const findFavorite = (item: WordbookFavoriteItem) =>
  (item.sourceType === 'beginnerVillage' && item.beginnerVillage) || item;

function getStatusKey(userId: string, { kind, item }: MyVocabEntry): QueryKey {
  if (kind === 'dictionary') return dictionaryQueryKeys.vocabStatus('word', userId, item.wordStableKey);
  if (kind === 'phrase') return dictionaryQueryKeys.vocabStatus('phrase', userId, item.phraseStableKey);
  const favorite = findFavorite(item);
  return 'vocabularyItemId' in favorite
    ? vocabQueryKeys.beginnerFavoriteStatus(userId, favorite)
    : vocabQueryKeys.favoriteStatus(userId, favorite);
}

/** Whatever lists the entry, in every order. */
function listStaleKeys(userId: string, { kind }: MyVocabEntry): QueryKey[] {
  if (kind === 'dictionary') return [dictionaryQueryKeys.vocabEntries('word', userId)];
  if (kind === 'phrase') return [dictionaryQueryKeys.vocabEntries('phrase', userId)];
  return [vocabQueryKeys.allFavorites, vocabQueryKeys.allLessons, vocabQueryKeys.activeWordbooks(userId)];
}
