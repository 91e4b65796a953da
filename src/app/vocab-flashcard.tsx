export { VocabFlashcardScreen as default } from '@/vocab/study/flashcard/VocabFlashcardScreen';
