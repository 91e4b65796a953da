export { VocabChoiceScreen as default } from '@/vocab/study/VocabChoiceScreen';
