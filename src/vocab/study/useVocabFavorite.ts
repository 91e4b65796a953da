import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import {
  buildVocabStatusQuery,
  dictionaryVocabQueryKeys,
  type DictionaryVocabStatus,
  removeUserVocabEntry,
  saveUserVocabEntry,
  type VocabReviewContext,
} from '@/dictionary';
import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { MobileAuthRequiredError, readLearnerMessage } from '@/session/requestErrors';
import { useAppToast } from '@/ui/AppToast';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import {
  type BeginnerItem,
  buildBeginnerFavoriteStatusQuery,
  buildWordbookFavoriteStatusQuery,
  vocabQueryKeys,
  type WordbookItem,
} from '../vocabQueries';
import type { BeginnerVocabularyFavoriteStatus, WordbookFavoriteStatus } from '../vocabRecords';
import { writeFavorite } from '../writeFavorite';

/** Where an item is kept: the first of the three that is given whole. */
export type VocabFavoriteTarget = {
  beginnerVillageFavorite?: BeginnerItem;
  wordbookFavorite?: WordbookItem;
  /** The word in the dictionary's vocabulary book. */
  wordStableKey?: string | null;
  /** Sent with a word that is put into that book. */
  payload?: { wordStableKey: string; reviewContext?: VocabReviewContext };
};

type FavoriteStatus = DictionaryVocabStatus | WordbookFavoriteStatus | BeginnerVocabularyFavoriteStatus;

const NO_WORDBOOK_ITEM = { collectionId: '', collectionItemId: '' };
const NO_BEGINNER_ITEM = { releaseId: '', topicId: '', vocabularyItemId: '' };

/** The mark of one item: use one instance for each. It changes at once, and back when that fails. */
export function useVocabFavorite(
  target: VocabFavoriteTarget,
  { saved = false, onSavedChange }: { saved?: boolean; onSavedChange?: (isSaved: boolean) => void },
) {
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const asker = useAsker();
  const { userId, accessToken } = asker;
  const [idempotencyKeys] = useState(() => createRetryableIdempotencyKeySession('vocab-favorite'));

  const { payload } = target;
  const stableKey = target.wordStableKey?.trim() || payload?.wordStableKey.trim() || '';
  const beginnerItem = trimWhole(target.beginnerVillageFavorite);
  const wordbookItem = beginnerItem ? undefined : trimWhole(target.wordbookFavorite);
  const isInDictionary = !beginnerItem && !wordbookItem;

  const beginnerQuery = buildBeginnerFavoriteStatusQuery(asker, beginnerItem ?? NO_BEGINNER_ITEM);
  const wordbookQuery = buildWordbookFavoriteStatusQuery(asker, wordbookItem ?? NO_WORDBOOK_ITEM);
  const dictionaryQuery = buildVocabStatusQuery('word', asker, stableKey);
  const isSignedIn = accessToken !== null;
  const beginnerStatus = useQuery({ ...beginnerQuery, enabled: isSignedIn && Boolean(beginnerItem) });
  const wordbookStatus = useQuery({ ...wordbookQuery, enabled: isSignedIn && Boolean(wordbookItem) });
  // Not asked for where the item is kept elsewhere, but what is known counts: a wrong answer may have put the word there.
  const dictionaryStatus = useQuery({
    ...dictionaryQuery,
    enabled: isSignedIn && isInDictionary && stableKey !== '',
  });
  const isInVocabularyBook = isSaved(dictionaryStatus.data);
  const isKnownSaved =
    saved || isInVocabularyBook || isSaved(beginnerStatus.data) || isSaved(wordbookStatus.data);

  const statusKey = beginnerItem
    ? beginnerQuery.queryKey
    : wordbookItem
      ? wordbookQuery.queryKey
      : dictionaryQuery.queryKey;
  const itemName = stableKey || wordbookItem?.collectionItemId || beginnerItem?.vocabularyItemId || 'word';

  async function store(queryKey: readonly unknown[], status: FavoriteStatus) {
    await queryClient.cancelQueries({ queryKey, exact: true });
    queryClient.setQueryData(queryKey, status);
  }

  function write(token: string, toSaved: boolean, idempotencyKey: string): Promise<FavoriteStatus> {
    const item = beginnerItem ?? wordbookItem;
    if (item) return writeFavorite(token, item, toSaved, idempotencyKey);
    if (!stableKey || (toSaved && !payload)) throw new Error('missing-stable-key');
    return toSaved
      ? saveUserVocabEntry(token, { ...payload!, idempotencyKey })
      : removeUserVocabEntry(token, stableKey, idempotencyKey);
  }

  const changing = useMutation({
    meta: { suppressGlobalError: true },
    async mutationFn(toSaved: boolean) {
      if (!accessToken) throw new Error('missing-auth');
      const status = await write(accessToken, toSaved, idempotencyKeys.getOrCreate(`${itemName}:${toSaved}`));
      if (!toSaved && !isInDictionary && isInVocabularyBook) {
        const key = idempotencyKeys.getOrCreate(`${itemName}:dictionary`);
        await store(dictionaryQuery.queryKey, await removeUserVocabEntry(accessToken, stableKey, key));
      }
      return status;
    },
    async onSuccess(status, toSaved) {
      // All of them: the next change in the other direction is a new one too.
      idempotencyKeys.reset();
      await store(statusKey, status);
      const isNowSaved = isSaved(status);
      onSavedChange?.(isNowSaved);
      showToast(isNowSaved ? '已加入生词本' : '已取消加入生词本', { tone: 'success' });
      for (const queryKey of [
        dictionaryVocabQueryKeys.entries('word', userId),
        vocabQueryKeys.favorites(userId),
        vocabQueryKeys.allLessons,
        vocabQueryKeys.activeWordbooks(userId),
        ...(isNowSaved === toSaved ? [] : [statusKey]),
      ]) {
        void queryClient.invalidateQueries({ queryKey });
      }
    },
    onError(failure) {
      // The sign-in alert has told already.
      if (failure instanceof MobileAuthRequiredError) return;
      const text = failure.message === 'missing-stable-key' ? '暂时无法取消' : readLearnerMessage(failure);
      showToast(text || '生词本同步失败', { tone: 'error' });
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(changing.mutateAsync);
  const isShownSaved = changing.isPending ? changing.variables : isKnownSaved;

  return {
    isSaved: isShownSaved,
    isBusy: isPending,
    toggle: () => (accessToken ? void mutate(!isShownSaved) : router.push('/profile')),
  };
}

function isSaved(status: FavoriteStatus | undefined): boolean {
  if (!status) return false;
  return 'favorited' in status ? status.favorited : status.saved;
}

/** The ids without blanks around them, unless one is missing. */
function trimWhole<Item extends Record<string, string>>(item: Item | undefined): Item | undefined {
  const trimmed = Object.entries(item ?? {}).map(([name, id]) => [name, id.trim()] as const);
  return trimmed.length > 0 && trimmed.every(([, id]) => id)
    ? (Object.fromEntries(trimmed) as Item)
    : undefined;
}
