/*
 * Builds the React Query options for articles, news and podcasts: their lists, details, saved
 * marks and lists of favorites. Each builder pairs a key from one shared set with the fetcher for
 * that kind, so screens and cache updates can name the same entries. Whatever depends on the
 * learner carries the user id in its key, apart from article details, which are kept by id alone.
 * Queries that need a token or an id are held back until they have it, by enabled or by skipToken.
 */
import { queryOptions, skipToken } from '@tanstack/react-query';
import type { Asker } from '@/session/asker';
import type { PagedPage } from '@/session/pagedAnswer';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import { type FavoritesPageRequest, MAX_TARGET_IDS } from './favoritesApi';
import {
  fetchFavoritePodcasts,
  fetchPodcastDetail,
  fetchPodcastFavoriteStatus,
  fetchPodcasts,
  removePodcastFavorite,
  savePodcastFavorite,
} from './podcastsApi';
import {
  fetchFavoriteReadingArticles,
  fetchReadingArticleDetail,
  fetchReadingArticleFavoriteStatus,
  fetchReadingArticles,
  removeReadingArticleFavorite,
  saveReadingArticleFavorite,
} from './readingArticlesApi';
import type {
  FavoriteStatus,
  LearningDetailType,
  Podcast,
  ReadingArticle,
  RussianNewsArticle,
  RussianNewsArticleDetail,
} from './readingRecords';
import {
  fetchFavoriteRussianNewsArticles,
  fetchRussianNewsArticleDetail,
  fetchRussianNewsArticleFavoriteStatus,
  fetchRussianNewsArticles,
  removeRussianNewsArticleFavorite,
  saveRussianNewsArticleFavorite,
} from './russianNewsApi';

/** What can be saved, each kind in a list of its own. */
export const favorites = {
  article: {
    fetchPage: fetchFavoriteReadingArticles,
    fetchStatus: fetchReadingArticleFavoriteStatus,
    save: saveReadingArticleFavorite,
    remove: removeReadingArticleFavorite,
  },
  russianNews: {
    fetchPage: fetchFavoriteRussianNewsArticles,
    fetchStatus: fetchRussianNewsArticleFavoriteStatus,
    save: saveRussianNewsArticleFavorite,
    remove: removeRussianNewsArticleFavorite,
  },
  podcast: {
    fetchPage: fetchFavoritePodcasts,
    fetchStatus: fetchPodcastFavoriteStatus,
    save: savePodcastFavorite,
    remove: removePodcastFavorite,
  },
};

/** Under which keys the items of a type are kept. */
const ROOTS = {
  article: { all: ['reading'], items: ['reading', 'article'], marks: ['reading', 'article', 'favorite'] },
  russianNews: {
    all: ['russian-news'],
    items: ['russian-news', 'article'],
    marks: ['russian-news', 'article', 'favorite'],
  },
  podcast: { all: ['podcasts'], items: ['podcasts', 'detail'], marks: ['podcasts', 'favorite'] },
} as const;

/**
 * React Query matches keys by prefix, so ['reading'] reaches the lists, details and marks of
 * articles together. The prefixes are not alike for each type: the favorite marks of articles and
 * news lie under their items key, those of podcasts lie beside it. Joined tags keep their order,
 * so ['a', 'b'] gives 'a|b' and the reverse order is another entry.
 */
export const learningQueryKeys = {
  /** Articles are listed for the learner who asks; the other lists are the same for everybody. */
  articles: (userId: string, pageSize: number, keyword: string, tags: string[]) =>
    ['reading', 'articles', userId, pageSize, keyword, tags.join('|')] as const,
  news: (pageSize: number, keyword: string) => ['russian-news', 'articles', pageSize, keyword] as const,
  // The page size, a number, comes second, which keeps a list apart from ['podcasts', 'detail',
  // ...] and ['podcasts', 'favorite', ...].
  podcasts: (pageSize: number, keyword: string) => ['podcasts', pageSize, keyword] as const,

  // The id is the last part, so this entry can be named exactly without touching other items.
  detail: (type: LearningDetailType, id: string) => [...ROOTS[type].items, id] as const,
  /** When the words of a segment are spoken. */
  timing: (type: LearningDetailType, timingUri: string, sourceHash: string) =>
    [...ROOTS[type].items, 'timing', timingUri, sourceHash] as const,

  favoriteStatus: (type: LearningDetailType, userId: string, id: string) =>
    [...ROOTS[type].marks, userId, id] as const,
  // This does not cover the answers under 'favorites-window': after a change to what is saved, the
  // two have to be addressed separately or through the common root.
  favorites: (type: LearningDetailType, userId: string) => [...ROOTS[type].all, 'favorites', userId] as const,
  /** The answers to which of some items are saved. */
  savedIds: (type: LearningDetailType, userId: string) =>
    [...ROOTS[type].all, 'favorites-window', userId] as const,

  followReadingConfig: ['follow-reading-config'] as const,
};

/** An article is for learners, news is for guests too. */
export function buildArticleDetailQuery(type: 'article' | 'russianNews', { accessToken }: Asker, id: string) {
  // The token is not in the key, so a renewed token goes on using the cached article. An empty id,
  // or an article without a token, keeps the query from running.
  return queryOptions({
    queryKey: learningQueryKeys.detail(type, id),
    // The declared result makes both fetchers answer with one shape, so readers of the query need
    // not ask which kind it was.
    queryFn: ({ signal }): Promise<{ article: RussianNewsArticleDetail }> =>
      type === 'russianNews'
        ? fetchRussianNewsArticleDetail(id, signal)
        : fetchReadingArticleDetail(id, accessToken, signal),
    enabled: id !== '' && (type === 'russianNews' || Boolean(accessToken)),
    meta: { suppressGlobalError: true },
  });
}

export function buildPodcastDetailQuery(id: string) {
  return queryOptions({
    queryKey: learningQueryKeys.detail('podcast', id),
    // The signal lets React Query abort the request once its result is no longer wanted.
    queryFn: ({ signal }) => fetchPodcastDetail(id, signal),
    enabled: id !== '',
    meta: { suppressGlobalError: true },
  });
}

/**
 * Within these 30 seconds a remounted screen uses the cached marks and asks nothing.
 */
const FAVORITES_STALE_AFTER_MS = 30_000;

/** Whether the learner has saved the item. Guests have saved nothing, so nothing is asked for them. */
export function buildFavoriteStatusQuery(
  type: LearningDetailType,
  { userId, accessToken }: Asker,
  id: string,
) {
  // skipToken does what enabled: false would do, and also lets the fetch be written only where the
  // token is known to exist. With the user id in the key, a change of learner reads another entry.
  return queryOptions({
    queryKey: learningQueryKeys.favoriteStatus(type, userId, id),
    queryFn:
      accessToken && id
        ? ({ signal }): Promise<FavoriteStatus> => favorites[type].fetchStatus(accessToken, id, signal)
        : skipToken,
    staleTime: FAVORITES_STALE_AFTER_MS,
    meta: { suppressGlobalError: true },
  });
}

/** Which of the listed items the learner has saved; the server looks at the first 50. */
export function buildSavedIdsQuery(type: LearningDetailType, { userId, accessToken }: Asker, ids: string[]) {
  // The ids are part of the key, so ['a', 'b'] and ['a', 'b', 'c'] are separate entries. In both,
  // the user id stands at index 2, where placeholderData looks for it: moving it in savedIds would
  // break that check, which keeps one learner's marks from showing for another.
  return queryOptions({
    queryKey: [...learningQueryKeys.savedIds(type, userId), ids.join('|')],
    queryFn:
      accessToken && ids.length > 0
        ? async ({ signal }) => {
            // The favorites endpoint is narrowed to the listed ids, and only its first page is
            // asked for.
            const page = { page: 1, pageSize: MAX_TARGET_IDS, targetIds: ids, signal };
            const { items } = await favorites[type].fetchPage(accessToken, page);
            // Only the ids are cached, as the items themselves are already in the list.
            return items.map(({ id }) => id);
          }
        : skipToken,
    staleTime: FAVORITES_STALE_AFTER_MS,
    // A further page of the list asks anew: until then the marks stay.
    placeholderData: (ids, query) => (query?.queryKey[2] === userId ? ids : undefined),
  });
}

const FAVORITES_PAGE_SIZE = 20;

/**
 * The item type follows from the fetcher that is passed in. The type argument only chooses the
 * key, so both must be of the same kind, or one kind's favorites would be cached under another's.
 */
export function buildFavoritesQuery<Favorite>(
  type: LearningDetailType,
  fetchFavorites: (accessToken: string, request: FavoritesPageRequest) => Promise<PagedPage<Favorite>>,
  { userId, accessToken }: Asker,
): PagedInfiniteQueryOptions<Favorite> {
  return {
    queryKey: learningQueryKeys.favorites(type, userId),
    fetchPage: accessToken
      ? ({ page, signal }) => fetchFavorites(accessToken, { page, pageSize: FAVORITES_PAGE_SIZE, signal })
      : skipToken,
  };
}

/**
 * Part of the list keys as well as of the requests, so another size also means other cache
 * entries.
 */
const LIST_PAGE_SIZE = 10;

export function buildReadingArticlesQuery(
  { userId, accessToken }: Asker,
  keyword: string,
  tags: string[],
): PagedInfiniteQueryOptions<ReadingArticle> {
  // Unlike the detail query, this one is not held back when there is no token; whatever the asker
  // has is passed on.
  return {
    queryKey: learningQueryKeys.articles(userId, LIST_PAGE_SIZE, keyword, tags),
    fetchPage: ({ page, signal }) =>
      fetchReadingArticles({ keyword, page, pageSize: LIST_PAGE_SIZE, tags }, accessToken, signal),
  };
}

export function buildRussianNewsQuery(keyword: string): PagedInfiniteQueryOptions<RussianNewsArticle> {
  return {
    queryKey: learningQueryKeys.news(LIST_PAGE_SIZE, keyword),
    // Keyword and size are fixed by the key, and only the page number changes from one request to
    // the next.
    fetchPage: ({ page, signal }) =>
      fetchRussianNewsArticles({ keyword, page, pageSize: LIST_PAGE_SIZE }, signal),
  };
}

export function buildPodcastsQuery(keyword: string): PagedInfiniteQueryOptions<Podcast> {
  return {
    queryKey: learningQueryKeys.podcasts(LIST_PAGE_SIZE, keyword),
    fetchPage: ({ page, signal }) => fetchPodcasts({ keyword, page, pageSize: LIST_PAGE_SIZE }, signal),
  };
}
