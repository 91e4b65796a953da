/** What other features may use of the account. */
export { buildAnnouncementCarouselQuery } from './announcements/announcementQueries';
export type { AnnouncementCarouselItem } from './announcements/announcementsApi';
