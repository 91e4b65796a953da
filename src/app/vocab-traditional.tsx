export { VocabTraditionalScreen as default } from '@/vocab/study/VocabTraditionalScreen';
