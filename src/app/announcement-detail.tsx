export { AnnouncementDetailScreen as default } from '@/account/AnnouncementDetailScreen';
