import {
  DEFAULT_EXAM_PAPER_LESSON_SIZE,
  MAX_EXAM_PAPER_LESSON_SIZE,
  MIN_EXAM_PAPER_LESSON_SIZE,
} from '@/contracts';
import { createLessonSizePreference } from '@/storage/lessonSize';

/** What learners choose from. */
export const EXAM_PAPER_LESSON_SIZE_OPTIONS = [5, 10, 15, 20, 30, 50, 100];

/** How many questions a lesson of a paper has. */
export const examPaperLessonSizePreference = createLessonSizePreference({
  keyPrefix: 'brisvanel:exam-paper-lesson-size',
  usual: DEFAULT_EXAM_PAPER_LESSON_SIZE,
  smallest: MIN_EXAM_PAPER_LESSON_SIZE,
  largest: MAX_EXAM_PAPER_LESSON_SIZE,
});
