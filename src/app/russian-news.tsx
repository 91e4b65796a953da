export { RussianNewsScreen as default } from '@/reading/RussianNewsScreen';
