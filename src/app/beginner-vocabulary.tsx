export { BeginnerVocabularyScreen as default } from '@/beginner/BeginnerVocabularyScreen';
