import { completeMediaUrl } from '@/platform/network/apiBaseUrl';
import { readRichTextDocument } from '@/contracts';
import { optional, orEmpty, type RecordShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from './favoritesApi';
import { fetchPublished } from './fetchPublished';
import type {
  ArticleAudioSegment,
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

/** What every list has of an article or a news item. */
export const ARTICLE: RecordShape<ReadingArticle> = {
  id: '',
  title: '',
  plainTextPreview: orEmpty(''),
  publishedAt: orEmpty(''),
  tags: optional(['']),
};
/** What its own page has in addition. */
export const ARTICLE_DETAIL: RecordShape<ReadingArticleDetail> = {
  ...ARTICLE,
  contentJson: readRichTextDocument,
  audioSegments: orEmpty([{ segmentIndex: 0, status: '', sourceHash: '' }]),
  translationSegments: orEmpty([{ segmentIndex: 0, translationText: '' }]),
};

export type ReadingArticleListQuery = { keyword?: string; page: number; pageSize: number; tags?: string[] };

export function fetchReadingArticles(
  { keyword, page, pageSize, tags }: ReadingArticleListQuery,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<PagedPage<ReadingArticle>> {
  const query = { keyword: keyword || undefined, page, pageSize, tags };
  const request = { query, accessToken, signal, shape: pageOf<ReadingArticle>(ARTICLE) };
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
    { accessToken, signal, shape: { article: ARTICLE_DETAIL } },
  );
  return { article: completeMediaUrls(article) };
}

export const {
  fetchPage: fetchFavoriteReadingArticles,
  fetchStatus: fetchReadingArticleFavoriteStatus,
  save: saveReadingArticleFavorite,
  remove: removeReadingArticleFavorite,
} = createFavoritesApi<FavoriteReadingArticle, FavoriteStatus>({
  ...texts,
  favorite: { ...ARTICLE, savedAt: orEmpty('') },
  status: { saved: true },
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
