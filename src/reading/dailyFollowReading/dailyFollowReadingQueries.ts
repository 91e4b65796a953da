/*
 * Defines the cached queries for today's sentences, the favourite status, the favourites and the
 * history, and the one mutation that changes a favourite. What belongs to a learner is cached
 * under the user id, so two accounts on one device do not share entries. Without a token those
 * queries get `skipToken` and do not run. After a change the mutation corrects the cache itself
 * and then asks the server again.
 */
import {
  type InfiniteData,
  queryOptions,
  skipToken,
  useMutation,
  useQueryClient,
} from '@tanstack/react-query';
import { useAppRouter } from '@/platform/router';
import { type Asker, type SignedInLearner, useAsker } from '@/session/asker';
import { refetchQuietly } from '@/session/queryClient';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import type { PagedPage } from '@/session/pagedAnswer';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import {
  fetchDailyFollowReadingFavorites,
  fetchDailyFollowReadingFavoriteStatus,
  fetchDailyFollowReadingHistory,
  fetchDailyFollowReadingToday,
  removeDailyFollowReadingFavorite,
  saveDailyFollowReadingFavorite,
} from './dailyFollowReadingApi';
import type {
  DailyFollowReadingFavoriteItem,
  DailyFollowReadingFavoriteStatus,
  DailyFollowReadingHistoryItem,
} from './dailyFollowReadingRecords';

const ROOT = 'daily-follow-reading';
const dailyFollowReadingQueryKeys = {
  today: [ROOT, 'today'],
  // `favorite` and `favorites` are different key elements, and invalidation matches whole elements
  // from the front. Refreshing the list thus leaves the statuses alone, and the other way round.
  favoriteStatuses: (userId: string) => [ROOT, 'favorite', userId],
  favorites: (userId: string) => [ROOT, 'favorites', userId],
  history: (userId: string) => [ROOT, 'history', userId],
};

/**
 * Five minutes. A screen opened again within that time shows the cached sentences without a new
 * request, unless someone calls `refetch` or invalidates them.
 */
const TODAY_STALE_AFTER_MS = 300_000;

export function buildDailySentencesQuery() {
  return queryOptions({
    queryKey: dailyFollowReadingQueryKeys.today,
    queryFn: ({ signal }) => fetchDailyFollowReadingToday(signal),
    staleTime: TODAY_STALE_AFTER_MS,
  });
}

/**
 * One cache entry for each learner and sentence. The mutation below builds the same key by hand in
 * `onSuccess`, so the two must change together.
 */
export function buildDailyFavoriteStatusQuery({ userId, accessToken }: Asker, sentenceId: string) {
  return queryOptions({
    queryKey: [...dailyFollowReadingQueryKeys.favoriteStatuses(userId), sentenceId],
    queryFn: accessToken
      ? ({ signal }) => fetchDailyFollowReadingFavoriteStatus(accessToken, sentenceId, signal)
      : skipToken,
  });
}

/** The lists are read anew at each visit, from their first page. */
const READ_ANEW = { staleTime: 0, gcTime: 0 };
/**
 * Goes both into the list options and into the request, which have to agree on how long a full
 * page is.
 */
const FAVORITES_PAGE_SIZE = 20;

export function buildDailyFavoritesQuery({
  userId,
  accessToken,
}: Asker): PagedInfiniteQueryOptions<DailyFollowReadingFavoriteItem> {
  return {
    ...READ_ANEW,
    queryKey: dailyFollowReadingQueryKeys.favorites(userId),
    pageSize: FAVORITES_PAGE_SIZE,
    fetchPage: accessToken
      ? ({ page, signal }) =>
          fetchDailyFollowReadingFavorites(accessToken, { page, pageSize: FAVORITES_PAGE_SIZE, signal })
      : skipToken,
  };
}

export function buildDailyHistoryQuery({
  userId,
  accessToken,
}: Asker): PagedInfiniteQueryOptions<DailyFollowReadingHistoryItem> {
  // Names no page size, since the history request sets its own.
  return {
    ...READ_ANEW,
    queryKey: dailyFollowReadingQueryKeys.history(userId),
    fetchPage: accessToken
      ? ({ page, signal }) => fetchDailyFollowReadingHistory(accessToken, page, signal)
      : skipToken,
  };
}

/**
 * The learner travels with the change, so the request and the cache updates after it concern the
 * account that pressed, even if the session changes meanwhile.
 */
type FavoriteChange = { learner: SignedInLearner; sentenceId: string; isFavorite: boolean };

/**
 * Saves a sentence, or takes it off the favourites. That is pending until the learner sees what the server then
 * says. A guest is led to the sign-in card.
 */
export function useDailyFavoriteChange(sentenceId: string) {
  const router = useAppRouter();
  const asker = useAsker();
  const queryClient = useQueryClient();
  const { mutateAsync } = useMutation({
    mutationFn: ({ learner, sentenceId: id, isFavorite }: FavoriteChange) =>
      isFavorite
        ? saveDailyFollowReadingFavorite(learner.accessToken, id)
        : removeDailyFollowReadingFavorite(learner.accessToken, id),
    // The list is corrected first and refreshed without waiting. The status comes last and its
    // refresh is returned, because the mutation stays pending until that promise settles.
    onSuccess(_answer, { learner: { userId }, sentenceId: id, isFavorite }) {
      const listKey = dailyFollowReadingQueryKeys.favorites(userId);
      if (!isFavorite) {
        // Takes the row away at once instead of after the refetch. If the list was never loaded,
        // the updater returns undefined and the cache is left as it is. A newly saved sentence is
        // not inserted here; the refetch brings it with its `savedAt`.
        queryClient.setQueryData<PagedData<DailyFollowReadingFavoriteItem>>(
          listKey,
          (list) => list && withoutItem(list, id),
        );
      }
      // The later pages have moved up by one: without a fresh look, a sentence would be missing.
      void queryClient.invalidateQueries({ queryKey: listKey });
      const statusKey = [...dailyFollowReadingQueryKeys.favoriteStatuses(userId), id];
      // Done is done, even if the question after it fails.
      queryClient.setQueryData<DailyFollowReadingFavoriteStatus>(statusKey, { favorited: isFavorite });
      // A refetch that fails does not reject this promise, so a change that was saved is not
      // reported as an error.
      return queryClient.invalidateQueries({ queryKey: statusKey });
    },
    // A failed request may still have reached the server, so the status is asked for again rather
    // than assumed.
    onError: (_failure, { learner, sentenceId: id }) =>
      refetchQuietly(queryClient, buildDailyFavoriteStatusQuery(learner, id).queryKey),
  });
  const { isPending, mutate } = useSingleFlightMutationAction(mutateAsync);

  const change = useOnceSessionKnown((isFavorite: boolean) => {
    // An asker without a token is sent to the profile page and nothing is written. The check also
    // narrows `asker` to the signed-in type that the mutation needs.
    if (!asker.accessToken) router.push('/profile');
    else void mutate({ learner: asker, sentenceId, isFavorite });
  });

  return { isPending, change };
}

type PagedData<Item> = InfiniteData<PagedPage<Item>, number>;

/**
 * Copies the list, its pages and their items, because cached data must not be changed in place.
 */
function withoutItem<Item extends { id: string }>(list: PagedData<Item>, id: string): PagedData<Item> {
  // Pages keep their places even when one becomes empty, so they still line up with `pageParams`.
  // Removing one item from a full first page of 20 leaves 19 there until the refetch fills it
  // again.
  const pages = list.pages.map((page) => ({ ...page, items: page.items.filter((item) => item.id !== id) }));
  return { ...list, pages };
}
