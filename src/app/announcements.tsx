export { AnnouncementsScreen as default } from '@/account/announcements/AnnouncementsScreen';
