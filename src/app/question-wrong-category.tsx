export { QuestionWrongCategoryScreen as default } from '@/exam/wrongBook/QuestionWrongCategoryScreen';
