export { ReadingScreen as default } from '@/reading/ReadingScreen';
