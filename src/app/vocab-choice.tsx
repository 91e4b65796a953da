export { VocabChoiceScreen as default } from '@/vocab/study/choice/VocabChoiceScreen';
