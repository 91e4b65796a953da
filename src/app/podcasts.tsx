export { PodcastsScreen as default } from '@/reading/PodcastsScreen';
