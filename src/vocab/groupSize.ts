import { readWholeNumber } from './readWholeNumber';

export const DEFAULT_VOCAB_STUDY_GROUP_SIZE = 50;
export const MIN_VOCAB_STUDY_GROUP_SIZE = 5;
export const MAX_VOCAB_STUDY_GROUP_SIZE = 100;

/** Words in a lesson, from whatever says so. */
export function clampVocabStudyGroupSize(
  value: unknown,
  fallback: unknown = DEFAULT_VOCAB_STUDY_GROUP_SIZE,
): number {
  const size = readWholeNumber(value) ?? readWholeNumber(fallback) ?? DEFAULT_VOCAB_STUDY_GROUP_SIZE;
  return Math.min(MAX_VOCAB_STUDY_GROUP_SIZE, Math.max(MIN_VOCAB_STUDY_GROUP_SIZE, size));
}
