export { ReadingFavoritesScreen as default } from '@/reading/ReadingFavoritesScreen';
