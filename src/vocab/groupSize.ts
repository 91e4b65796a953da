import { createLessonSizePreference } from '@/storage/lessonSize';

/** What learners choose from. */
export const VOCAB_STUDY_GROUP_SIZE_OPTIONS = [10, 20, 30, 50, 100];

/** How many words a lesson has. */
export const vocabStudyGroupSizePreference = createLessonSizePreference({
  keyPrefix: 'brisvanel:vocab-study-group-size',
  usual: 50,
  smallest: 5,
  largest: 100,
});
