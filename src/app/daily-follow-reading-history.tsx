export { DailyFollowReadingHistoryScreen as default } from '@/reading/dailyFollowReading/DailySentenceLibraryScreen';
