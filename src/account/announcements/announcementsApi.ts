import { Platform } from 'react-native';
import type { AnnouncementPlatform } from '@/contracts';
import { orEmpty } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { PAGE_META, type PagedPageMeta } from '@/session/pagedAnswer';

export type AnnouncementCarouselItem = { id: string; title: string; carouselImageUrl?: string };

export type AnnouncementListItem = {
  id: string;
  title: string;
  summary?: string;
  read: boolean;
  publishedAt: string;
};

export type AnnouncementDetail = { title: string; publishedAt: string; markdownRendered: string };

export class MobileAnnouncementApiError extends MobileApiError {}

const announcementApi = createApiClient({
  errorClass: MobileAnnouncementApiError,
  noAnswerMessage: '无法连接公告服务，请稍后重试。',
  refusalMessage: '公告请求失败，请稍后重试。',
});

/** The server chooses per platform what to announce. */
export function getMobileAnnouncementPlatform(): AnnouncementPlatform {
  if (process.env.EXPO_PUBLIC_PLATFORM_NAME === 'harmony') return 'harmony';
  return Platform.OS === 'ios' || Platform.OS === 'android' ? Platform.OS : 'pc';
}

export function fetchAnnouncementCarousel(
  filters: { platform: AnnouncementPlatform },
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ items: AnnouncementCarouselItem[] }> {
  return announcementApi.fetchJson('/announcements/carousel', {
    query: filters,
    accessToken,
    signal,
    shape: { items: [{ id: '', title: orEmpty('') }] },
  });
}

export function fetchAnnouncements(
  filters: { platform: AnnouncementPlatform; page: number; pageSize?: number },
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ items: AnnouncementListItem[]; pagination: PagedPageMeta }> {
  return announcementApi.fetchJson('/announcements', {
    query: filters,
    accessToken,
    signal,
    shape: {
      items: [{ id: '', title: '', read: orEmpty(false), publishedAt: orEmpty('') }],
      pagination: orEmpty(PAGE_META),
    },
  });
}

/** The server takes this for reading the announcement. */
export function fetchAnnouncementDetail(
  id: string,
  platform: AnnouncementPlatform,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ announcement: AnnouncementDetail }> {
  const path = `/announcements/${encodeURIComponent(id)}`;
  return announcementApi.fetchJson(path, {
    query: { platform },
    accessToken,
    signal,
    shape: { announcement: { title: orEmpty(''), publishedAt: orEmpty(''), markdownRendered: '' } },
  });
}

export function fetchAnnouncementUnreadStatus(
  platform: AnnouncementPlatform,
  accessToken: AskerToken,
  signal?: AbortSignal,
): Promise<{ hasUnread: boolean }> {
  return announcementApi.fetchJson('/announcements/unread', {
    query: { platform },
    accessToken,
    signal,
    shape: { hasUnread: orEmpty(false) },
  });
}
