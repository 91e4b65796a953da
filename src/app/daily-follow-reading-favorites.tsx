export { DailyFollowReadingFavoritesScreen as default } from '@/reading/dailyFollowReading/DailySentenceLibraryScreen';
