import { type QueryClient, queryOptions } from '@tanstack/react-query';
import type { AuthState } from '@/session/authState';
import type { PagedInfiniteQueryOptions } from '@/ui/usePagedInfiniteQuery';
import {
  type AnnouncementListItem,
  fetchAnnouncementCarousel,
  fetchAnnouncementDetail,
  fetchAnnouncements,
  fetchAnnouncementUnreadStatus,
  getMobileAnnouncementPlatform,
} from './announcementsApi';

/** A guest reads announcements too, without a token. */
type Reader = Pick<AuthState, 'accessToken' | 'user'>;

const PAGE_SIZE = 20;

/** What an answer depends on besides its own name: the platform and who reads. */
const audienceOf = ({ user }: Reader) => [getMobileAnnouncementPlatform(), user?.id ?? 'guest'] as const;

export function buildAnnouncementsQuery(reader: Reader): PagedInfiniteQueryOptions<AnnouncementListItem> {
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

export function buildAnnouncementDetailQuery(id: string, reader: Reader) {
  return queryOptions({
    queryKey: ['announcement-detail', id, ...audienceOf(reader)],
    queryFn: async ({ signal }) => {
      const platform = getMobileAnnouncementPlatform();
      return (await fetchAnnouncementDetail(id, platform, reader.accessToken, signal)).announcement;
    },
    enabled: id !== '',
  });
}

export function buildAnnouncementCarouselQuery(reader: Reader) {
  return queryOptions({
    queryKey: ['announcement-carousel', ...audienceOf(reader)],
    queryFn: ({ signal }) =>
      fetchAnnouncementCarousel({ platform: getMobileAnnouncementPlatform() }, reader.accessToken, signal),
    staleTime: 60_000,
  });
}

export function buildAnnouncementUnreadQuery(reader: Reader) {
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
