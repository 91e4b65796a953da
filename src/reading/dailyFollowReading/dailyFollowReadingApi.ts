import { orEmpty, type RecordShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from '../favoritesApi';
import type {
  DailyFollowReadingFavoriteItem,
  DailyFollowReadingFavoriteStatus,
  DailyFollowReadingHistoryItem,
  DailyFollowReadingSentence,
  DailyFollowReadingToday,
} from './dailyFollowReadingRecords';

export class MobileDailyFollowReadingApiError extends MobileApiError {}

const texts = { errorClass: MobileDailyFollowReadingApiError, refusalMessage: '每日跟读加载失败。' };
const learnerApi = createApiClient(texts);
const publicApi = createApiClient({ ...texts, noAnswerMessage: '无法连接每日跟读服务，请稍后重试。' });

const HISTORY_PAGE_SIZE = 20;
const SENTENCE: RecordShape<DailyFollowReadingSentence> = {
  id: '',
  russianText: '',
  chineseText: orEmpty(''),
  audioPlaybackUrl: orEmpty(''),
  sourceHash: orEmpty(''),
};

/** The same for everybody, guests too. */
export function fetchDailyFollowReadingToday(signal?: AbortSignal): Promise<DailyFollowReadingToday> {
  return publicApi.fetchJson('/daily-follow-reading/today', { signal, shape: { items: [SENTENCE] } });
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
    shape: pageOf<DailyFollowReadingHistoryItem>({ ...SENTENCE, dateKey: orEmpty('') }),
  });
}

/** Tells that the learner has been shown a sentence. */
export function recordDailyFollowReadingPreview(accessToken: string, sentenceId: string): Promise<unknown> {
  return learnerApi.fetchAnswer(`/daily-follow-reading/sentences/${encodeURIComponent(sentenceId)}/preview`, {
    method: 'POST',
    accessToken,
    body: { idempotencyKey: `daily-preview-${sentenceId}-${Date.now()}` },
  });
}

const favoritesApi = createFavoritesApi<DailyFollowReadingFavoriteItem, DailyFollowReadingFavoriteStatus>({
  ...texts,
  listPath: '/daily-follow-reading/favorites',
  getItemPath: (id) => `/daily-follow-reading/sentences/${id}/favorite`,
  favorite: { ...SENTENCE, savedAt: orEmpty('') },
  status: { favorited: true },
});

export const {
  fetchPage: fetchDailyFollowReadingFavorites,
  fetchStatus: fetchDailyFollowReadingFavoriteStatus,
} = favoritesApi;

export function saveDailyFollowReadingFavorite(accessToken: string, sentenceId: string) {
  return favoritesApi.save(accessToken, sentenceId, { idempotencyKey: `daily-favorite-${Date.now()}` });
}

export function removeDailyFollowReadingFavorite(accessToken: string, sentenceId: string) {
  return favoritesApi.remove(accessToken, sentenceId, `daily-unfavorite-${Date.now()}`);
}
