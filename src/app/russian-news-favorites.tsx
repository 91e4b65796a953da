export { RussianNewsFavoritesScreen as default } from '@/reading/RussianNewsFavoritesScreen';
