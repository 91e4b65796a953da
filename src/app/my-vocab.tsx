export { MyVocabScreen as default } from '@/vocab/MyVocabScreen';
