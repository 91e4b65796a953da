export { QuestionPracticeScreen as default } from '@/exam/practice/QuestionPracticeScreen';
