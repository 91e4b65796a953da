import { type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query';

import { dictionaryQueryKeys, removeUserPhraseVocabEntry, removeUserVocabEntry } from '@/dictionary';
import { useAsker } from '@/session/asker';
import { isToldElsewhere } from '@/session/requestErrors';
import { useAppToast } from '@/ui/AppToast';
import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { describeListFailure, getEntryKey, type MyVocabEntry } from './myVocabLists';
import { removeWordbookFavoriteItem, setBeginnerVillageVocabularyFavorite } from './vocabLearningApi';
import { vocabQueryKeys } from './vocabQueries';

/** Takes an entry off its list. It counts as running until the lists are up to date again. */
export function useMyVocabRemoval(onRemoved: (entry: MyVocabEntry) => void) {
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const { userId, accessToken } = useAsker();

  const removing = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn(entry: MyVocabEntry) {
      if (!accessToken) throw new Error('missing-auth');
      await remove(accessToken, entry);
    },
    onSuccess(_answer, entry) {
      onRemoved(entry);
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
  const { collectionId, collectionItemId, sourceType, beginnerVillage } = item;
  if (sourceType === 'beginnerVillage' && beginnerVillage) {
    const { releaseId, topicId, vocabularyItemId } = beginnerVillage;
    const key = createIdempotencyKey('remove-beginner-vocabulary-favorite', vocabularyItemId);
    return setBeginnerVillageVocabularyFavorite(
      accessToken,
      releaseId,
      topicId,
      vocabularyItemId,
      false,
      key,
    );
  }
  const key = createIdempotencyKey('remove-wordbook-favorite', collectionItemId);
  return removeWordbookFavoriteItem(accessToken, collectionId, collectionItemId, key);
}

/** Whatever shows that the entry is kept: its list in every order, its own mark, and lessons with it. */
function listStaleKeys(userId: string, { kind, item }: MyVocabEntry): QueryKey[] {
  if (kind === 'dictionary') {
    return [
      dictionaryQueryKeys.vocabEntries('word', userId),
      dictionaryQueryKeys.vocabStatus('word', userId, item.wordStableKey),
    ];
  }
  if (kind === 'phrase') {
    return [
      dictionaryQueryKeys.vocabEntries('phrase', userId),
      dictionaryQueryKeys.vocabStatus('phrase', userId, item.phraseStableKey),
    ];
  }
  return [
    vocabQueryKeys.allFavorites,
    vocabQueryKeys.allLessons,
    vocabQueryKeys.activeWordbooks(userId),
    ...(item.beginnerVillage ? [vocabQueryKeys.beginnerFavoriteStatus(userId, item.beginnerVillage)] : []),
  ];
}
