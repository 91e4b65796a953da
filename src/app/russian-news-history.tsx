export { RussianNewsHistoryScreen as default } from '@/reading/RussianNewsHistoryScreen';
