export { AnnouncementDetailScreen as default } from '@/account/announcements/AnnouncementDetailScreen';
