export { VocabFlashcardScreen as default } from '@/vocab/study/VocabFlashcardScreen';
