import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import {
  buildVocabStatusQuery,
  type DictionaryVocabStatus,
  removeUserVocabEntry,
  saveUserVocabEntry,
  type VocabReviewContext,
} from '@/dictionary';
import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { type MarkRequest, useOptimisticMark } from '@/ui/writes/useOptimisticMark';
import {
  type BeginnerItem,
  buildBeginnerFavoriteStatusQuery,
  buildWordbookFavoriteStatusQuery,
  type WordbookItem,
} from '../vocabQueries';
import type { BeginnerVocabularyFavoriteStatus, WordbookFavoriteStatus } from '../vocabRecords';
import { writeFavorite } from '../writeFavorite';
import { refreshKeptWords } from './keepWord';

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
  {
    saved = false,
    isBeingSaved = false,
    onSavedChange,
  }: { saved?: boolean; isBeingSaved?: boolean; onSavedChange?: (isSaved: boolean) => void },
) {
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const asker = useAsker();
  const { userId, accessToken } = asker;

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
  const ownStatus = beginnerItem ? beginnerStatus.data : wordbookStatus.data;
  // What the screen knows of it may be older, as after a write whose answer was lost.
  const isKnownSaved = isInVocabularyBook || (ownStatus ? isSaved(ownStatus) : saved);

  async function write(toSaved: boolean, { accessToken: token, idempotencyKey }: MarkRequest) {
    const item = beginnerItem ?? wordbookItem;
    if (item) {
      if (!toSaved && isInVocabularyBook) {
        const inBook = await removeUserVocabEntry(token, stableKey, `${idempotencyKey}:dictionary`);
        queryClient.setQueryData(dictionaryQuery.queryKey, inBook);
      }
      return writeFavorite(token, item, toSaved, idempotencyKey);
    }
    if (!stableKey || (toSaved && !payload)) throw new Error('暂时无法取消');
    return toSaved
      ? saveUserVocabEntry(token, { ...payload!, idempotencyKey })
      : removeUserVocabEntry(token, stableKey, idempotencyKey);
  }

  const [wanted, setWanted] = useState(false);
  const { isChanging, change } = useOptimisticMark<FavoriteStatus>({
    target: stableKey || wordbookItem?.collectionItemId || beginnerItem?.vocabularyItemId || 'word',
    keySession: 'vocab-favorite',
    queryKey: (beginnerItem ? beginnerQuery : wordbookItem ? wordbookQuery : dictionaryQuery).queryKey,
    withMark(_previous, toSaved) {
      const status = toSaved ? 'saved' : 'removed';
      if (beginnerItem) return { vocabularyItemId: beginnerItem.vocabularyItemId, favorited: toSaved };
      if (wordbookItem) return { ...wordbookItem, favorited: toSaved, status };
      return { wordStableKey: stableKey, saved: toSaved, status };
    },
    write,
    failureMessage: '生词本同步失败',
    onSuccess(status) {
      refreshKeptWords(queryClient, userId);
      onSavedChange?.(isSaved(status));
      showToast(isSaved(status) ? '已加入生词本' : '已取消加入生词本', { tone: 'success' });
    },
  });
  // The screen may know of the item too, and hears of the change only when it is done.
  const isShownSaved = isChanging ? wanted : isBeingSaved || isKnownSaved;

  return {
    isSaved: isShownSaved,
    isBusy: isChanging,
    toggle() {
      setWanted(!isShownSaved);
      change(!isShownSaved);
    },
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
