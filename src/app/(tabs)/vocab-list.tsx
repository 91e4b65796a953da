export { VocabListScreen as default } from '@/vocab/VocabListScreen';
