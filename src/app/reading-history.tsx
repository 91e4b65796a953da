export { ReadingHistoryScreen as default } from '@/reading/ReadingHistoryScreen';
