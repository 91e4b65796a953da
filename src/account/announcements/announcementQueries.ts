import { type QueryClient, queryOptions } from '@tanstack/react-query';
import type { Asker } from '@/session/asker';
import type { PagedInfiniteQueryOptions } from '@/ui/usePagedInfiniteQuery';
import {
  type AnnouncementListItem,
  fetchAnnouncementCarousel,
  fetchAnnouncementDetail,
  fetchAnnouncements,
  fetchAnnouncementUnreadStatus,
  getMobileAnnouncementPlatform,
} from './announcementsApi';

const PAGE_SIZE = 20;

/** What an answer depends on besides its own name: the platform and who reads. */
const audienceOf = ({ userId }: Asker) => [getMobileAnnouncementPlatform(), userId] as const;

export function buildAnnouncementsQuery(reader: Asker): PagedInfiniteQueryOptions<AnnouncementListItem> {
  return {
    queryKey: ['announcements', ...audienceOf(reader)],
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
    queryKey: ['announcement-detail', id, ...audienceOf(reader)],
    queryFn: async ({ signal }) => {
      const platform = getMobileAnnouncementPlatform();
      return (await fetchAnnouncementDetail(id, platform, reader.accessToken, signal)).announcement;
    },
    enabled: id !== '',
  });
}

export function buildAnnouncementCarouselQuery(reader: Asker) {
  return queryOptions({
    queryKey: ['announcement-carousel', ...audienceOf(reader)],
    queryFn: ({ signal }) =>
      fetchAnnouncementCarousel({ platform: getMobileAnnouncementPlatform() }, reader.accessToken, signal),
    staleTime: 60_000,
  });
}

export function buildAnnouncementUnreadQuery(reader: Asker) {
  return queryOptions({
    queryKey: ['announcement-unread', ...audienceOf(reader)],
    queryFn: ({ signal }) =>
      fetchAnnouncementUnreadStatus(getMobileAnnouncementPlatform(), reader.accessToken, signal),
    staleTime: 30_000,
  });
}

/** Has the list and the bell ask the server again what has been read. */
export function refreshAnnouncementReadMarks(queryClient: QueryClient): void {
  void queryClient.invalidateQueries({ queryKey: ['announcement-unread'] });
  void queryClient.invalidateQueries({ queryKey: ['announcements'] });
}
