export { PracticeScreen as default } from '@/exam/PracticeScreen';
