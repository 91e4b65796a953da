import * as v from 'valibot';
import { completeMediaUrl } from '@/platform/network/apiBaseUrl';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from './favoritesApi';
import { fetchPublished } from './fetchPublished';
import {
  type ArticleAudioSegment,
  FavoriteReadingArticle,
  FavoriteStatus,
  ReadingArticle,
  ReadingArticleDetail,
} from './readingRecords';

export class MobileReadingArticleApiError extends MobileApiError {}

const texts = {
  errorClass: MobileReadingArticleApiError,
  refusalMessage: '阅读文章请求失败，请稍后重试。',
};

export type ReadingArticleListQuery = { keyword?: string; page: number; pageSize: number; tags?: string[] };

export function fetchReadingArticles(
  { keyword, page, pageSize, tags }: ReadingArticleListQuery,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<PagedPage<ReadingArticle>> {
  const query = { keyword: keyword || undefined, page, pageSize, tags };
  const request = { query, accessToken, signal, schema: pageOf(ReadingArticle) };
  return fetchPublished('reading_articles', '/reading/articles', request);
}

const articleApi = createApiClient(texts);

export async function fetchReadingArticleDetail(
  articleId: string,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ article: ReadingArticleDetail }> {
  const { article } = await articleApi.fetchJson(`/reading/articles/${encodeURIComponent(articleId)}`, {
    accessToken,
    signal,
    schema: v.object({ article: ReadingArticleDetail }),
  });
  return { article: completeMediaUrls(article) };
}

export const {
  fetchPage: fetchFavoriteReadingArticles,
  fetchStatus: fetchReadingArticleFavoriteStatus,
  save: saveReadingArticleFavorite,
  remove: removeReadingArticleFavorite,
} = createFavoritesApi({
  ...texts,
  favorite: FavoriteReadingArticle,
  status: FavoriteStatus,
  noAnswerMessage: (url) => `无法连接阅读服务，请确认 API 已启动。当前请求地址：${url}`,
  listPath: '/reading/favorites',
  getItemPath: (id) => `/reading/articles/${id}/favorite`,
});

/** The server may name speech and word times by their path alone. */
export function completeMediaUrls<Article extends { audioSegments: ArticleAudioSegment[] }>(
  article: Article,
): Article {
  const complete = (address: string | undefined) => address && completeMediaUrl(address);
  const audioSegments = article.audioSegments.map((segment) => ({
    ...segment,
    playbackUrl: complete(segment.playbackUrl),
    timingUrl: complete(segment.timingUrl),
  }));
  return { ...article, audioSegments };
}
