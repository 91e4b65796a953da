import { createPreference } from '@/storage/createPreference';
import { buildUserPreferenceKey, type PreferenceStorageChoice } from '@/storage/preferenceStorage';
import { readWholeNumber } from './readWholeNumber';

export const DEFAULT_VOCAB_STUDY_GROUP_SIZE = 50;
export const MIN_VOCAB_STUDY_GROUP_SIZE = 5;
export const MAX_VOCAB_STUDY_GROUP_SIZE = 100;

/** How many words a lesson has, from whatever says so. */
export function clampVocabStudyGroupSize(
  value: unknown,
  fallback: unknown = DEFAULT_VOCAB_STUDY_GROUP_SIZE,
): number {
  const size = readWholeNumber(value) ?? readWholeNumber(fallback) ?? DEFAULT_VOCAB_STUDY_GROUP_SIZE;
  return Math.min(MAX_VOCAB_STUDY_GROUP_SIZE, Math.max(MIN_VOCAB_STUDY_GROUP_SIZE, size));
}

/** `collectionId` names a wordbook, or a topic of the beginner village. */
type Collection = { collectionId: string; userId?: string | null; storage?: PreferenceStorageChoice };

export function vocabStudyGroupSizePreferenceKey(
  userId: string | null | undefined,
  collectionId: string,
): string {
  return buildUserPreferenceKey('brisvanel:vocab-study-group-size', userId, collectionId);
}

const groupSize = createPreference({
  getKey: ({ userId, collectionId }: Collection) => vocabStudyGroupSizePreferenceKey(userId, collectionId),
  parse: (text) => (readWholeNumber(text) === undefined ? undefined : clampVocabStudyGroupSize(text)),
});

export async function readVocabStudyGroupSizePreference(collection: Collection): Promise<number> {
  return (await groupSize.read(collection)) ?? DEFAULT_VOCAB_STUDY_GROUP_SIZE;
}

export function writeVocabStudyGroupSizePreference({
  groupSize: size,
  ...collection
}: Collection & { groupSize: number }): Promise<void> {
  return groupSize.save(collection, clampVocabStudyGroupSize(size));
}
