import { completeMediaUrl } from '@/platform/apiBaseUrl';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import type { PagedPage } from '@/ui/usePagedInfiniteQuery';
import { createFavoritesApi, PAGE_SHAPE } from './favoritesApi';
import { fetchPublished } from './fetchPublished';
import type {
  ArticleAudioSegment,
  ArticleFavoriteStatus,
  FavoriteReadingArticle,
  ReadingArticle,
  ReadingArticleDetail,
} from './readingRecords';

export class MobileReadingArticleApiError extends MobileApiError {}

const texts = {
  errorClass: MobileReadingArticleApiError,
  refusalMessage: '阅读文章请求失败，请稍后重试。',
};

/** Guests read lists without one. */

export type ReadingArticleListQuery = { keyword?: string; page: number; pageSize: number; tags?: string[] };

export function fetchReadingArticles(
  { keyword, page, pageSize, tags }: ReadingArticleListQuery,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<PagedPage<ReadingArticle>> {
  const query = { keyword: keyword || undefined, page, pageSize, tags };
  const request = { query, accessToken, signal, shape: PAGE_SHAPE };
  return fetchPublished('reading_articles', '/reading/articles', request);
}

const articleApi = createApiClient(texts);

export async function fetchReadingArticleDetail(
  articleId: string,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ article: ReadingArticleDetail }> {
  const { article } = await articleApi.fetchJson<{ article: ReadingArticleDetail }>(
    `/reading/articles/${encodeURIComponent(articleId)}`,
    { accessToken, signal, shape: ARTICLE_SHAPE },
  );
  return { article: completeMediaUrls(article) };
}

export const {
  fetchPage: fetchFavoriteReadingArticles,
  fetchStatus: fetchReadingArticleFavoriteStatus,
  save: saveReadingArticleFavorite,
  remove: removeReadingArticleFavorite,
} = createFavoritesApi<FavoriteReadingArticle, ArticleFavoriteStatus>({
  ...texts,
  noAnswerMessage: (url) => `无法连接阅读服务，请确认 API 已启动。当前请求地址：${url}`,
  listPath: '/reading/favorites',
  getItemPath: (id) => `/reading/articles/${id}/favorite`,
});

/** What the page of an article or a news item relies on. */
export const ARTICLE_SHAPE = {
  article: {
    ...{ id: '', title: '', contentJson: { content: [{}] } },
    ...{ 'audioSegments?': [{ segmentIndex: 0 }], 'translationSegments?': [{ translationText: '' }] },
  },
} as const;

/** The server may name speech and word times by their path alone. */
export function completeMediaUrls<Article extends { audioSegments?: ArticleAudioSegment[] }>(
  article: Article,
): Article {
  const complete = (address: string | null | undefined) => address && completeMediaUrl(address);
  const audioSegments = article.audioSegments?.map((segment) => ({
    ...segment,
    playbackUrl: complete(segment.playbackUrl),
    timingUrl: complete(segment.timingUrl),
  }));
  return { ...article, audioSegments };
}
