import { type AnswerShape, optional, orEmpty } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import type {
  ActiveWordbooksResponse,
  BeginnerVocabularyFavoriteStatus,
  VocabBook,
  VocabBookTag,
  WordbookFavoriteItem,
  WordbookFavoriteStatus,
} from './vocabRecords';

export class MobileVocabLearningApiError extends MobileApiError {}

export const vocabLearningApi = createApiClient({
  errorClass: MobileVocabLearningApiError,
  noAnswerMessage: (url) => `无法连接词本学习服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '词本学习请求失败，请稍后重试。',
});

export type VocabBookQuery = {
  keyword?: string | null;
  tagId?: string | null;
  page?: number;
  pageSize?: number;
};

const TAG: AnswerShape<VocabBookTag> = { id: '', name: '' };
const BOOK: AnswerShape<VocabBook> = {
  id: '',
  slug: orEmpty(''),
  title: '',
  type: orEmpty(''),
  totalWords: readCount,
  learnedWords: readCount,
  tags: orEmpty([TAG]),
};
const ACTIVE_BOOKS: AnswerShape<ActiveWordbooksResponse> = { items: [BOOK] };

/** Some wordbooks come without their figures. */
function readCount(value: unknown): number {
  return Number(value) || 0;
}

/** Without a page: the whole catalogue. */
export function fetchVocabBooks(
  accessToken: AskerToken,
  { keyword, tagId, page, pageSize }: VocabBookQuery = {},
  signal?: AbortSignal,
): Promise<PagedPage<VocabBook>> {
  return vocabLearningApi.fetchJson('/dictionary/study/books', {
    accessToken,
    query: { keyword: keyword || undefined, tagId: tagId || undefined, page, pageSize },
    shape: pageOf(BOOK),
    signal,
  });
}

export function fetchVocabBookTags(
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ items: VocabBookTag[] }> {
  const shape: AnswerShape<{ items: VocabBookTag[] }> = { items: [TAG] };
  return vocabLearningApi.fetchJson('/dictionary/study/book-tags', { accessToken, shape, signal });
}

const ACTIVE_WORDBOOKS_PATH = '/dictionary/study/active-wordbooks';

export function fetchActiveWordbooks(
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<ActiveWordbooksResponse> {
  const request = { accessToken, shape: ACTIVE_BOOKS, signal };
  return vocabLearningApi.fetchJson(ACTIVE_WORDBOOKS_PATH, request);
}

export function addActiveWordbook(
  accessToken: string,
  body: { collectionId: string; idempotencyKey: string },
): Promise<ActiveWordbooksResponse> {
  const request = { accessToken, method: 'POST', body, shape: ACTIVE_BOOKS } as const;
  return vocabLearningApi.fetchJson(ACTIVE_WORDBOOKS_PATH, request);
}

export function removeActiveWordbook(
  accessToken: string,
  { collectionId, idempotencyKey }: { collectionId: string; idempotencyKey?: string },
): Promise<ActiveWordbooksResponse> {
  const query = { collectionId, idempotencyKey: idempotencyKey || undefined };
  const request = { accessToken, method: 'DELETE', query, shape: ACTIVE_BOOKS } as const;
  return vocabLearningApi.fetchJson(ACTIVE_WORDBOOKS_PATH, request);
}

const FAVORITES_PATH = '/dictionary/study/wordbook-favorites';

export function fetchWordbookFavoriteItems(
  accessToken: string,
  { page, pageSize, signal }: { page: number; pageSize?: number; signal?: AbortSignal },
): Promise<PagedPage<WordbookFavoriteItem>> {
  return vocabLearningApi.fetchJson(FAVORITES_PATH, {
    accessToken,
    query: { page, pageSize },
    shape: pageOf<WordbookFavoriteItem>({
      id: '',
      collectionId: orEmpty(''),
      collectionItemId: orEmpty(''),
      collectionTitle: orEmpty(''),
      displayWord: '',
      sortOrder: orEmpty(0),
      beginnerVillage: optional({ releaseId: '', topicId: '', vocabularyItemId: '' }),
    }),
    signal,
  });
}

export function fetchWordbookFavoriteStatus(
  accessToken: string,
  collectionId: string,
  collectionItemId: string,
  signal?: AbortSignal,
): Promise<WordbookFavoriteStatus> {
  return vocabLearningApi.fetchJson(`${FAVORITES_PATH}/status`, {
    accessToken,
    query: { collectionId, collectionItemId },
    shape: FAVORITE_STATUS,
    signal,
  });
}

const FAVORITE_STATUS = { favorited: true };

export function saveWordbookFavoriteItem(
  accessToken: string,
  body: { collectionId: string; collectionItemId: string; idempotencyKey: string },
): Promise<WordbookFavoriteStatus> {
  const request = { accessToken, method: 'POST', body, shape: FAVORITE_STATUS } as const;
  return vocabLearningApi.fetchJson(FAVORITES_PATH, request);
}

export function removeWordbookFavoriteItem(
  accessToken: string,
  collectionId: string,
  collectionItemId: string,
  idempotencyKey: string,
): Promise<WordbookFavoriteStatus> {
  const query = { collectionId, collectionItemId, idempotencyKey };
  const request = { accessToken, method: 'DELETE', query, shape: FAVORITE_STATUS } as const;
  return vocabLearningApi.fetchJson(FAVORITES_PATH, request);
}

export function fetchBeginnerVillageVocabularyFavoriteStatus(
  accessToken: string,
  releaseId: string,
  topicId: string,
  vocabularyItemId: string,
  signal?: AbortSignal,
): Promise<BeginnerVocabularyFavoriteStatus> {
  const path = getBeginnerFavoritePath(releaseId, topicId, vocabularyItemId);
  return vocabLearningApi.fetchJson(path, { accessToken, shape: FAVORITE_STATUS, signal });
}

export function setBeginnerVillageVocabularyFavorite(
  accessToken: string,
  releaseId: string,
  topicId: string,
  vocabularyItemId: string,
  isFavorite: boolean,
  idempotencyKey: string,
): Promise<BeginnerVocabularyFavoriteStatus> {
  return vocabLearningApi.fetchJson(getBeginnerFavoritePath(releaseId, topicId, vocabularyItemId), {
    accessToken,
    shape: FAVORITE_STATUS,
    ...(isFavorite
      ? { method: 'POST', body: { idempotencyKey } }
      : { method: 'DELETE', query: { idempotencyKey } }),
  });
}

export function getBeginnerTopicPath(releaseId: string, topicId: string): string {
  return `/beginner-village/releases/${encodeURIComponent(releaseId)}/vocabulary/${encodeURIComponent(topicId)}`;
}

function getBeginnerFavoritePath(releaseId: string, topicId: string, vocabularyItemId: string): string {
  return `${getBeginnerTopicPath(releaseId, topicId)}/items/${encodeURIComponent(vocabularyItemId)}/favorite`;
}
