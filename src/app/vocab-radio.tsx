export { VocabRadioScreen as default } from '@/vocab/study/VocabRadioScreen';
