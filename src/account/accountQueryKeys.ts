import type { LegalDocumentSlug } from '@/contracts';
import type { Asker } from '@/session/asker';
import { getMobileAnnouncementPlatform } from './announcements/announcementsApi';

/** What an answer about announcements depends on besides its own name: the platform and who reads. */
const audienceOf = ({ userId }: Asker) => [getMobileAnnouncementPlatform(), userId] as const;

export const accountQueryKeys = {
  allAnnouncementLists: ['announcements'] as const,
  announcements: (reader: Asker) =>
    [...accountQueryKeys.allAnnouncementLists, ...audienceOf(reader)] as const,
  allAnnouncementUnreadMarks: ['announcement-unread'] as const,
  announcementUnreadMark: (reader: Asker) =>
    [...accountQueryKeys.allAnnouncementUnreadMarks, ...audienceOf(reader)] as const,
  announcement: (id: string, reader: Asker) => ['announcement-detail', id, ...audienceOf(reader)] as const,
  announcementCarousel: (reader: Asker) => ['announcement-carousel', ...audienceOf(reader)] as const,
  invitedUsers: (userId: string) => ['auth-invitations', userId] as const,
  legalDocument: (slug: LegalDocumentSlug) => ['legal-document', slug] as const,
};
