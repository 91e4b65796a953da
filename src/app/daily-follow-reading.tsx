export { DailyFollowReadingScreen as default } from '@/reading/dailyFollowReading/DailyFollowReadingScreen';
