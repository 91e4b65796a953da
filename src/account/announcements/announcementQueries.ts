import { type QueryClient, queryOptions } from '@tanstack/react-query';
import type { Asker } from '@/session/asker';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import { accountQueryKeys } from '../accountQueryKeys';
import {
  type AnnouncementListItem,
  fetchAnnouncementCarousel,
  fetchAnnouncementDetail,
  fetchAnnouncements,
  fetchAnnouncementUnreadStatus,
  getMobileAnnouncementPlatform,
} from './announcementsApi';

const PAGE_SIZE = 20;

export function buildAnnouncementsQuery(reader: Asker): PagedInfiniteQueryOptions<AnnouncementListItem> {
  return {
    queryKey: accountQueryKeys.announcements(reader),
    pageSize: PAGE_SIZE,
    fetchPage: async ({ signal, ...page }) => {
      const filters = { platform: getMobileAnnouncementPlatform(), ...page };
      const { items, pagination } = await fetchAnnouncements(filters, reader.accessToken, signal);
      return { items, meta: pagination };
    },
  };
}

export function buildAnnouncementDetailQuery(id: string, reader: Asker) {
  return queryOptions({
    queryKey: accountQueryKeys.announcement(id, reader),
    queryFn: async ({ signal }) => {
      const platform = getMobileAnnouncementPlatform();
      return (await fetchAnnouncementDetail(id, platform, reader.accessToken, signal)).announcement;
    },
    enabled: id !== '',
  });
}

export function buildAnnouncementCarouselQuery(reader: Asker) {
  return queryOptions({
    queryKey: accountQueryKeys.announcementCarousel(reader),
    queryFn: ({ signal }) =>
      fetchAnnouncementCarousel({ platform: getMobileAnnouncementPlatform() }, reader.accessToken, signal),
    staleTime: 60_000,
  });
}

export function buildAnnouncementUnreadQuery(reader: Asker) {
  return queryOptions({
    queryKey: accountQueryKeys.announcementUnreadMark(reader),
    queryFn: ({ signal }) =>
      fetchAnnouncementUnreadStatus(getMobileAnnouncementPlatform(), reader.accessToken, signal),
    staleTime: 30_000,
  });
}

/** Has the list and the bell ask the server again what has been read. */
export function refreshAnnouncementReadMarks(queryClient: QueryClient): void {
  void queryClient.invalidateQueries({ queryKey: accountQueryKeys.allAnnouncementUnreadMarks });
  void queryClient.invalidateQueries({ queryKey: accountQueryKeys.allAnnouncementLists });
}
