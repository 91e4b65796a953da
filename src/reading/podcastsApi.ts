import { completeMediaUrl } from '@/platform/apiBaseUrl';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { PagedPage } from '@/ui/usePagedInfiniteQuery';
import { createFavoritesApi, PAGE_SHAPE } from './favoritesApi';
import type { FavoritePodcast, Podcast, PodcastDetail, PodcastFavoriteStatus } from './readingRecords';

export class MobilePodcastApiError extends MobileApiError {}

const texts = { errorClass: MobilePodcastApiError, refusalMessage: '播客请求失败，请稍后重试。' };
const podcastApi = createApiClient(texts);

/** What an episode's page relies on. */
const PODCAST_SHAPE = {
  podcast: {
    id: '',
    title: '',
    audioPlaybackUrl: '',
    subtitleCues: [{ index: 0, startMs: 0, endMs: 0, russianText: '' }],
    vocabularyItems: [{ word: '' }],
  },
} as const;

/** Episodes are the same for everybody, so no token is sent for them. */
export function fetchPodcasts(
  { keyword, page, pageSize }: { keyword?: string; page: number; pageSize: number },
  signal?: AbortSignal,
): Promise<PagedPage<Podcast>> {
  const query = { keyword: keyword || undefined, page, pageSize };
  return podcastApi.fetchJson('/podcasts', { query, signal, shape: PAGE_SHAPE });
}

export async function fetchPodcastDetail(
  id: string,
  signal?: AbortSignal,
): Promise<{ podcast: PodcastDetail }> {
  const path = `/podcasts/${encodeURIComponent(id)}`;
  const { podcast } = await podcastApi.fetchJson<{ podcast: PodcastDetail }>(path, {
    signal,
    shape: PODCAST_SHAPE,
  });
  return { podcast: { ...podcast, audioPlaybackUrl: completeMediaUrl(podcast.audioPlaybackUrl) } };
}

export const {
  fetchPage: fetchFavoritePodcasts,
  fetchStatus: fetchPodcastFavoriteStatus,
  save: savePodcastFavorite,
  remove: removePodcastFavorite,
} = createFavoritesApi<FavoritePodcast, PodcastFavoriteStatus>({
  ...texts,
  noAnswerMessage: (url) => `无法连接播客服务，请确认 API 已启动。当前请求地址：${url}`,
  listPath: '/podcasts/favorites',
  getItemPath: (id) => `/podcasts/${id}/favorite`,
});
