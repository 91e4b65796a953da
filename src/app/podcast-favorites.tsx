export { PodcastFavoritesScreen as default } from '@/reading/PodcastFavoritesScreen';
