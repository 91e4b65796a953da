export { QuestionBankListScreen as default } from '@/exam/QuestionBankListScreen';
