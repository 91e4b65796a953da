export { VocabTraditionalScreen as default } from '@/vocab/study/traditional/VocabTraditionalScreen';
