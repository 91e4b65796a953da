import { completeMediaUrl } from '@/platform/network/apiBaseUrl';
import { orEmpty, type RecordShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from './favoritesApi';
import type { FavoritePodcast, FavoriteStatus, Podcast, PodcastDetail } from './readingRecords';

export class MobilePodcastApiError extends MobileApiError {}

const texts = { errorClass: MobilePodcastApiError, refusalMessage: '播客请求失败，请稍后重试。' };
const podcastApi = createApiClient(texts);

const PODCAST: RecordShape<Podcast> = {
  id: '',
  title: '',
  chineseTitle: orEmpty(''),
  durationMs: orEmpty(0),
  createdAt: orEmpty(''),
  updatedAt: orEmpty(''),
};
const PODCAST_DETAIL: RecordShape<PodcastDetail> = {
  ...PODCAST,
  audioPlaybackUrl: '',
  subtitleCues: orEmpty([{ index: 0, startMs: 0, endMs: 0, russianText: '' }]),
  vocabularyItems: orEmpty([{ id: '', word: '' }]),
};

/** Episodes are the same for everybody, so no token is sent for them. */
export function fetchPodcasts(
  { keyword, page, pageSize }: { keyword?: string; page: number; pageSize: number },
  signal?: AbortSignal,
): Promise<PagedPage<Podcast>> {
  const query = { keyword: keyword || undefined, page, pageSize };
  return podcastApi.fetchJson('/podcasts', { query, signal, shape: pageOf<Podcast>(PODCAST) });
}

export async function fetchPodcastDetail(
  id: string,
  signal?: AbortSignal,
): Promise<{ podcast: PodcastDetail }> {
  const path = `/podcasts/${encodeURIComponent(id)}`;
  const { podcast } = await podcastApi.fetchJson<{ podcast: PodcastDetail }>(path, {
    signal,
    shape: { podcast: PODCAST_DETAIL },
  });
  return { podcast: { ...podcast, audioPlaybackUrl: completeMediaUrl(podcast.audioPlaybackUrl) } };
}

export const {
  fetchPage: fetchFavoritePodcasts,
  fetchStatus: fetchPodcastFavoriteStatus,
  save: savePodcastFavorite,
  remove: removePodcastFavorite,
} = createFavoritesApi<FavoritePodcast, FavoriteStatus>({
  ...texts,
  favorite: { ...PODCAST, savedAt: orEmpty('') },
  status: { saved: true },
  noAnswerMessage: (url) => `无法连接播客服务，请确认 API 已启动。当前请求地址：${url}`,
  listPath: '/podcasts/favorites',
  getItemPath: (id) => `/podcasts/${id}/favorite`,
});
