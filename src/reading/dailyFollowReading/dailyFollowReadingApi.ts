/*
 * Sends the requests of daily follow-reading and checks the answers of its reads against the
 * schemas in the records module. Today's sentences go through a client without a token; history,
 * preview notes and favourites need the learner's token. Both clients and the favourites helper
 * share one error class and one refusal text, so callers can recognise a failure from here by its
 * class.
 */
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from '../favoritesApi';
import {
  DailyFollowReadingFavoriteItem,
  DailyFollowReadingFavoriteStatus,
  DailyFollowReadingHistoryItem,
  DailyFollowReadingToday,
} from './dailyFollowReadingRecords';

/**
 * Adds nothing to its base but an identity: the screen tests for it with `instanceof` before it
 * looks at the code.
 */
export class MobileDailyFollowReadingApiError extends MobileApiError {}

const texts = { errorClass: MobileDailyFollowReadingApiError, refusalMessage: '每日跟读加载失败。' };
const learnerApi = createApiClient(texts);
/**
 * Differs from the learner's client only in its text for a service that gives no answer.
 */
const publicApi = createApiClient({ ...texts, noAnswerMessage: '无法连接每日跟读服务，请稍后重试。' });

const HISTORY_PAGE_SIZE = 20;
/** The same for everybody, guests too. */
export function fetchDailyFollowReadingToday(signal?: AbortSignal): Promise<DailyFollowReadingToday> {
  return publicApi.fetchJson('/daily-follow-reading/today', { signal, schema: DailyFollowReadingToday });
}

export function fetchDailyFollowReadingHistory(
  accessToken: string,
  page: number,
  signal?: AbortSignal,
): Promise<PagedPage<DailyFollowReadingHistoryItem>> {
  return learnerApi.fetchJson('/daily-follow-reading/history', {
    accessToken,
    query: { page, pageSize: HISTORY_PAGE_SIZE },
    signal,
    schema: pageOf(DailyFollowReadingHistoryItem),
  });
}

/** Tells that the learner has been shown a sentence. */
export function recordDailyFollowReadingPreview(accessToken: string, sentenceId: string): Promise<unknown> {
  // Resolves to the raw answer, which callers ignore. The time in the key makes each showing a
  // note of its own, even for the same sentence.
  return learnerApi.fetchAnswer(`${getSentencePath(sentenceId)}/preview`, {
    method: 'POST',
    accessToken,
    body: { idempotencyKey: `daily-preview-${sentenceId}-${Date.now()}` },
  });
}

/**
 * The two reads of favourites come from the shared helper, renamed for this feature. The writes
 * are separate functions below.
 */
export const {
  fetchPage: fetchDailyFollowReadingFavorites,
  fetchStatus: fetchDailyFollowReadingFavoriteStatus,
} = createFavoritesApi({
  ...texts,
  listPath: '/daily-follow-reading/favorites',
  getItemPath: (id) => `/daily-follow-reading/sentences/${id}/favorite`,
  favorite: DailyFollowReadingFavoriteItem,
  status: DailyFollowReadingFavoriteStatus,
});

export function saveDailyFollowReadingFavorite(accessToken: string, sentenceId: string): Promise<unknown> {
  const body = { idempotencyKey: `daily-favorite-${Date.now()}` };
  const path = `${getSentencePath(sentenceId)}/favorite`;
  return learnerApi.fetchAnswer(path, { accessToken, method: 'POST', body });
}

export function removeDailyFollowReadingFavorite(accessToken: string, sentenceId: string): Promise<unknown> {
  // The DELETE request carries its key in the query, while the POST above sends it in the body.
  const query = { idempotencyKey: `daily-unfavorite-${Date.now()}` };
  const path = `${getSentencePath(sentenceId)}/favorite`;
  return learnerApi.fetchAnswer(path, { accessToken, method: 'DELETE', query });
}

/**
 * Encoding keeps the id within one path segment: `a/b` becomes `a%2Fb`. The functions above may
 * use this constant because they run only after the module has loaded.
 */
const getSentencePath = (sentenceId: string) =>
  `/daily-follow-reading/sentences/${encodeURIComponent(sentenceId)}`;
