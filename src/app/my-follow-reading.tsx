export { MyFollowReadingScreen as default } from '@/reading/myFollowReading/MyFollowReadingScreen';
