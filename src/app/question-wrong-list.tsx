export { QuestionWrongListScreen as default } from '@/exam/wrongBook/QuestionWrongListScreen';
