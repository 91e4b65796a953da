export { PodcastHistoryScreen as default } from '@/reading/PodcastHistoryScreen';
