import * as v from 'valibot';
import { listOf } from '@/session/answers';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import {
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

/** Without a page: the whole catalogue. */
export function fetchVocabBooks(
  accessToken: AskerToken,
  { keyword, tagId, page, pageSize }: VocabBookQuery = {},
  signal?: AbortSignal,
): Promise<PagedPage<VocabBook>> {
  return vocabLearningApi.fetchJson('/dictionary/study/books', {
    accessToken,
    query: { keyword: keyword || undefined, tagId: tagId || undefined, page, pageSize },
    schema: pageOf(VocabBook),
    signal,
  });
}

export function fetchVocabBookTags(
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ items: VocabBookTag[] }> {
  const schema = v.object({ items: listOf(VocabBookTag) });
  return vocabLearningApi.fetchJson('/dictionary/study/book-tags', { accessToken, schema, signal });
}

const ACTIVE_WORDBOOKS_PATH = '/dictionary/study/active-wordbooks';

export function fetchActiveWordbooks(
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<ActiveWordbooksResponse> {
  const request = { accessToken, schema: ActiveWordbooksResponse, signal };
  return vocabLearningApi.fetchJson(ACTIVE_WORDBOOKS_PATH, request);
}

export function addActiveWordbook(
  accessToken: string,
  body: { collectionId: string; idempotencyKey: string },
): Promise<ActiveWordbooksResponse> {
  const request = { accessToken, method: 'POST', body, schema: ActiveWordbooksResponse } as const;
  return vocabLearningApi.fetchJson(ACTIVE_WORDBOOKS_PATH, request);
}

export function removeActiveWordbook(
  accessToken: string,
  { collectionId, idempotencyKey }: { collectionId: string; idempotencyKey?: string },
): Promise<ActiveWordbooksResponse> {
  const query = { collectionId, idempotencyKey: idempotencyKey || undefined };
  const request = { accessToken, method: 'DELETE', query, schema: ActiveWordbooksResponse } as const;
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
    schema: pageOf(WordbookFavoriteItem),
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
    schema: WordbookFavoriteStatus,
    signal,
  });
}

export function saveWordbookFavoriteItem(
  accessToken: string,
  body: { collectionId: string; collectionItemId: string; idempotencyKey: string },
): Promise<WordbookFavoriteStatus> {
  const request = { accessToken, method: 'POST', body, schema: WordbookFavoriteStatus } as const;
  return vocabLearningApi.fetchJson(FAVORITES_PATH, request);
}

export function removeWordbookFavoriteItem(
  accessToken: string,
  collectionId: string,
  collectionItemId: string,
  idempotencyKey: string,
): Promise<WordbookFavoriteStatus> {
  const query = { collectionId, collectionItemId, idempotencyKey };
  const request = { accessToken, method: 'DELETE', query, schema: WordbookFavoriteStatus } as const;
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
  return vocabLearningApi.fetchJson(path, { accessToken, schema: BeginnerVocabularyFavoriteStatus, signal });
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
    schema: BeginnerVocabularyFavoriteStatus,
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
