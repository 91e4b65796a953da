export { VocabDictationScreen as default } from '@/vocab/study/VocabDictationScreen';
