export { QuestionBankDetailScreen as default } from '@/exam/QuestionBankDetailScreen';
