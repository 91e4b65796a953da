export { QuestionPracticeLessonsScreen as default } from '@/exam/QuestionPracticeLessonsScreen';
