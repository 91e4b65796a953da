export { VocabDictationScreen as default } from '@/vocab/study/dictation/VocabDictationScreen';
