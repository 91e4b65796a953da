/*
 * Wraps the vocabulary-book endpoints of the dictionary service, with parallel functions for words
 * and for phrases: list a page, look up one status, save, remove. Each function passes the access
 * token and a schema for the answer to one shared client. Saving and removing answer with the same
 * status shape as the lookup, so a caller can put any of the three results in the same place.
 */
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import {
  DictionaryVocabStatus,
  UserPhraseVocabEntry,
  type UserPhraseVocabSaveRequest,
  UserVocabEntry,
  type UserVocabSaveRequest,
  type UserVocabSort,
} from '../dictionaryRecords';

/**
 * A class of its own lets a caller tell errors of this client from other MobileApiErrors with
 * instanceof.
 */
export class MobileDictionaryVocabApiError extends MobileApiError {}

const vocabApi = createApiClient({
  errorClass: MobileDictionaryVocabApiError,
  noAnswerMessage: (url) => `无法连接生词本服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '生词本请求失败，请稍后重试。',
});

/**
 * The page must be given, while a missing pageSize is handed on as undefined, with no default set
 * here.
 */
type PageRequest = { page: number; pageSize?: number; signal?: AbortSignal };

export function fetchUserVocabEntries(
  accessToken: string,
  { sort = 'default', page, pageSize, signal }: PageRequest & { sort?: UserVocabSort },
): Promise<PagedPage<UserVocabEntry>> {
  // The sort is sent even if the caller names none, because it falls back to 'default' above; the
  // phrase list has no sort.
  return vocabApi.fetchJson('/dictionary/vocab/entries', {
    accessToken,
    query: { sort, page, pageSize },
    signal,
    schema: pageOf(UserVocabEntry),
  });
}

export function fetchUserVocabStatus(
  accessToken: string,
  wordStableKey: string,
  signal?: AbortSignal,
): Promise<DictionaryVocabStatus> {
  return vocabApi.fetchJson('/dictionary/vocab/status', {
    accessToken,
    query: { wordStableKey },
    signal,
    schema: DictionaryVocabStatus,
  });
}

/**
 * Takes no abort signal, unlike the reads, so a caller cannot cancel a write through this
 * function.
 */
export function saveUserVocabEntry(
  accessToken: string,
  body: UserVocabSaveRequest,
): Promise<DictionaryVocabStatus> {
  return vocabApi.fetchJson('/dictionary/vocab/entries', {
    accessToken,
    method: 'POST',
    body,
    schema: DictionaryVocabStatus,
  });
}

export function removeUserVocabEntry(
  accessToken: string,
  wordStableKey: string,
  idempotencyKey: string,
): Promise<DictionaryVocabStatus> {
  // Same path as listing and saving, told apart by the method. The two keys travel in the query
  // here, but in the body when saving.
  return vocabApi.fetchJson('/dictionary/vocab/entries', {
    accessToken,
    method: 'DELETE',
    query: { wordStableKey, idempotencyKey },
    schema: DictionaryVocabStatus,
  });
}

export function fetchUserPhraseVocabEntries(
  accessToken: string,
  { page, pageSize, signal }: PageRequest,
): Promise<PagedPage<UserPhraseVocabEntry>> {
  return vocabApi.fetchJson('/dictionary/vocab/phrases/entries', {
    accessToken,
    query: { page, pageSize },
    signal,
    schema: pageOf(UserPhraseVocabEntry),
  });
}

export function fetchUserPhraseVocabStatus(
  accessToken: string,
  phraseStableKey: string,
  signal?: AbortSignal,
): Promise<DictionaryVocabStatus> {
  return vocabApi.fetchJson('/dictionary/vocab/phrases/status', {
    accessToken,
    query: { phraseStableKey },
    signal,
    schema: DictionaryVocabStatus,
  });
}

export function saveUserPhraseVocabEntry(
  accessToken: string,
  body: UserPhraseVocabSaveRequest,
): Promise<DictionaryVocabStatus> {
  return vocabApi.fetchJson('/dictionary/vocab/phrases/entries', {
    accessToken,
    method: 'POST',
    body,
    schema: DictionaryVocabStatus,
  });
}

export function removeUserPhraseVocabEntry(
  accessToken: string,
  phraseStableKey: string,
  idempotencyKey: string,
): Promise<DictionaryVocabStatus> {
  return vocabApi.fetchJson('/dictionary/vocab/phrases/entries', {
    accessToken,
    method: 'DELETE',
    query: { phraseStableKey, idempotencyKey },
    schema: DictionaryVocabStatus,
  });
}
