/*
 * Reads the news list and single articles through `fetchPublished`, and builds the favourites
 * calls with `createFavoritesApi`. Each read hands over a valibot schema that describes the
 * expected answer.
 */
import * as v from 'valibot';
import { MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from './favoritesApi';
import { fetchPublished } from './fetchPublished';
import { completeMediaUrls } from './readingArticlesApi';
import {
  FavoriteRussianNewsArticle,
  FavoriteStatus,
  RussianNewsArticle,
  RussianNewsArticleDetail,
} from './readingRecords';

/**
 * Adds nothing to its base; as a class of its own it lets `instanceof` tell these errors from
 * other `MobileApiError`s.
 */
export class MobileRussianNewsApiError extends MobileApiError {}

/** News is the same for everybody, so no token is sent for it. */
export function fetchRussianNewsArticles(
  { keyword, page, pageSize }: { keyword?: string; page: number; pageSize: number },
  signal?: AbortSignal,
): Promise<PagedPage<RussianNewsArticle>> {
  // An empty keyword is turned into undefined, so a cleared search field asks for the same as no
  // keyword at all.
  const query = { keyword: keyword || undefined, page, pageSize };
  return fetchPublished('russian_news_articles', '/russian-news/articles', {
    query,
    signal,
    schema: pageOf(RussianNewsArticle),
  });
}

export async function fetchRussianNewsArticleDetail(
  articleId: string,
  signal?: AbortSignal,
): Promise<{ article: RussianNewsArticleDetail }> {
  // The id is encoded, so a slash or question mark in it can't change the path.
  const { article } = await fetchPublished(
    'russian_news_article_detail',
    `/russian-news/articles/${encodeURIComponent(articleId)}`,
    { signal, schema: v.object({ article: RussianNewsArticleDetail }) },
  );
  // Only the detail passes through `completeMediaUrls`; the list above returns its articles as
  // they were fetched.
  return { article: completeMediaUrls(article) };
}

export const {
  fetchPage: fetchFavoriteRussianNewsArticles,
  fetchStatus: fetchRussianNewsArticleFavoriteStatus,
  save: saveRussianNewsArticleFavorite,
  remove: removeRussianNewsArticleFavorite,
} = createFavoritesApi({
  favorite: FavoriteRussianNewsArticle,
  status: FavoriteStatus,
  errorClass: MobileRussianNewsApiError,
  noAnswerMessage: (url) => `无法连接俄语热点服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '俄语热点请求失败，请稍后重试。',
  listPath: '/russian-news/favorites',
  getItemPath: (id) => `/russian-news/articles/${id}/favorite`,
});
