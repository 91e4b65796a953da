export { AnnouncementsScreen as default } from '@/account/AnnouncementsScreen';
