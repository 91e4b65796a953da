import { Platform } from 'react-native';
import * as v from 'valibot';
import type { AnnouncementPlatform } from '@/contracts';
import { listOf, maybe, orFalse, recordOrEmpty, textOrEmpty } from '@/session/answers';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type { AskerToken } from '@/session/asker';
import { PagedPageMeta } from '@/session/pagedAnswer';

export type AnnouncementCarouselItem = v.InferOutput<typeof AnnouncementCarouselItem>;
export const AnnouncementCarouselItem = v.object({
  id: v.string(),
  title: textOrEmpty,
  carouselImageUrl: maybe(v.string()),
});

export type AnnouncementListItem = v.InferOutput<typeof AnnouncementListItem>;
export const AnnouncementListItem = v.object({
  id: v.string(),
  title: v.string(),
  summary: maybe(v.string()),
  read: orFalse,
  publishedAt: textOrEmpty,
});

export type AnnouncementDetail = v.InferOutput<typeof AnnouncementDetail>;
export const AnnouncementDetail = v.object({
  title: textOrEmpty,
  publishedAt: textOrEmpty,
  markdownRendered: v.string(),
});

export class MobileAnnouncementApiError extends MobileApiError {}

const announcementApi = createApiClient({
  errorClass: MobileAnnouncementApiError,
  noAnswerMessage: '无法连接公告服务，请稍后重试。',
  refusalMessage: '公告请求失败，请稍后重试。',
});

/** The server chooses per platform what to announce. */
export function getMobileAnnouncementPlatform(): AnnouncementPlatform {
  if (process.env.EXPO_PUBLIC_PLATFORM_NAME?.trim().toLowerCase() === 'harmony') return 'harmony';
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
    schema: v.object({ items: listOf(AnnouncementCarouselItem) }),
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
    schema: v.object({ items: listOf(AnnouncementListItem), pagination: recordOrEmpty(PagedPageMeta) }),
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
    schema: v.object({ announcement: AnnouncementDetail }),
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
    schema: v.object({ hasUnread: orFalse }),
  });
}
