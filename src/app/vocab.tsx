export { VocabScreen as default } from '@/vocab/VocabScreen';
