import * as v from 'valibot';
import { completeMediaUrl } from '@/platform/network/apiBaseUrl';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import { createFavoritesApi } from './favoritesApi';
import { FavoritePodcast, FavoriteStatus, Podcast, PodcastDetail } from './readingRecords';

export class MobilePodcastApiError extends MobileApiError {}

const texts = { errorClass: MobilePodcastApiError, refusalMessage: '播客请求失败，请稍后重试。' };
const podcastApi = createApiClient(texts);

/** Episodes are the same for everybody, so no token is sent for them. */
export function fetchPodcasts(
  { keyword, page, pageSize }: { keyword?: string; page: number; pageSize: number },
  signal?: AbortSignal,
): Promise<PagedPage<Podcast>> {
  const query = { keyword: keyword || undefined, page, pageSize };
  return podcastApi.fetchJson('/podcasts', { query, signal, schema: pageOf(Podcast) });
}

export async function fetchPodcastDetail(
  id: string,
  signal?: AbortSignal,
): Promise<{ podcast: PodcastDetail }> {
  const path = `/podcasts/${encodeURIComponent(id)}`;
  const { podcast } = await podcastApi.fetchJson(path, {
    signal,
    schema: v.object({ podcast: PodcastDetail }),
  });
  return { podcast: { ...podcast, audioPlaybackUrl: completeMediaUrl(podcast.audioPlaybackUrl) } };
}

export const {
  fetchPage: fetchFavoritePodcasts,
  fetchStatus: fetchPodcastFavoriteStatus,
  save: savePodcastFavorite,
  remove: removePodcastFavorite,
} = createFavoritesApi({
  ...texts,
  favorite: FavoritePodcast,
  status: FavoriteStatus,
  noAnswerMessage: (url) => `无法连接播客服务，请确认 API 已启动。当前请求地址：${url}`,
  listPath: '/podcasts/favorites',
  getItemPath: (id) => `/podcasts/${id}/favorite`,
});
