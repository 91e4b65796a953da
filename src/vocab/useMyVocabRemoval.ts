import {
  type InfiniteData,
  type QueryClient,
  type QueryKey,
  useMutation,
  useQueryClient,
} from '@tanstack/react-query';

import { dictionaryQueryKeys, removeUserPhraseVocabEntry, removeUserVocabEntry } from '@/dictionary';
import { type Asker, useAsker } from '@/session/asker';
import type { PagedPage } from '@/session/pagedAnswer';
import { refetchQuietly } from '@/session/queryClient';
import { isToldElsewhere } from '@/session/requestErrors';
import { useAppToast } from '@/ui/layers/AppToast';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { describeListFailure, getEntryKey, type MyVocabEntry } from './myVocabLists';
import { vocabQueryKeys } from './vocabQueries';
import type { WordbookFavoriteItem } from './vocabRecords';
import { writeFavorite } from './writeFavorite';

type Removal = { entry: MyVocabEntry; asker: Asker };

/** Takes an entry off its list. */
export function useMyVocabRemoval(onRemoved: (entry: MyVocabEntry) => void) {
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const currentAsker = useAsker();

  const removing = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn({ entry, asker }: Removal) {
      if (!asker.accessToken) throw new Error('missing-auth');
      return remove(asker.accessToken, entry);
    },
    onSuccess(status, removal) {
      const { entry, asker } = removal;
      onRemoved(entry);
      // Some buttons show what is known here, without asking.
      queryClient.setQueryData(getStatusKey(asker.userId, entry), status);
      takeOffList(queryClient, removal);
      // Not waited for: a long list is read anew page after page, and the next entry could not be removed meanwhile.
      for (const queryKey of listStaleKeys(removal)) void queryClient.invalidateQueries({ queryKey });
    },
    onError(failure, removal) {
      const { kind } = removal.entry;
      if (!isToldElsewhere(failure)) showToast(describeListFailure(kind, failure), { tone: 'error' });
      // The server may have done it, though its answer is lost.
      for (const queryKey of listStaleKeys(removal)) refetchQuietly(queryClient, queryKey);
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(removing.mutateAsync);
  const entry = isPending ? removing.variables?.entry : undefined;

  return {
    remove: (target: MyVocabEntry) => void mutate({ entry: target, asker: currentAsker }),
    pendingKey: entry && getEntryKey(entry),
  };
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

/** Of the list that holds the entry, in every order. */
function getListKey({ entry: { kind }, asker: { userId } }: Removal): QueryKey {
  if (kind === 'wordbook') return vocabQueryKeys.favorites(userId);
  return dictionaryQueryKeys.vocabEntries(kind === 'phrase' ? 'phrase' : 'word', userId);
}

function takeOffList(queryClient: QueryClient, removal: Removal): void {
  const { kind } = removal.entry;
  const removedKey = getEntryKey(removal.entry);
  const isLeft = (item: MyVocabEntry['item']) => getEntryKey({ kind, item } as MyVocabEntry) !== removedKey;
  queryClient.setQueriesData<InfiniteData<PagedPage<MyVocabEntry['item']>>>(
    { queryKey: getListKey(removal) },
    (list) =>
      list && {
        ...list,
        pages: list.pages.map((page) => ({ ...page, items: page.items.filter(isLeft) })),
      },
  );
}

/** Whatever shows the entry, or counts it. */
function listStaleKeys(removal: Removal): QueryKey[] {
  const { entry, asker } = removal;
  if (entry.kind !== 'wordbook') return [getListKey(removal)];
  return [
    vocabQueryKeys.allFavorites,
    vocabQueryKeys.allLessons,
    vocabQueryKeys.activeWordbooks(asker.userId),
  ];
}
