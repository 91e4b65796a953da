export { VocabRadioScreen as default } from '@/vocab/study/radio/VocabRadioScreen';
