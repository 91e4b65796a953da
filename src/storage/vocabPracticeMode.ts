import { isVocabPracticeMode, type VocabPracticeMode } from '@/contracts';
import { createPreference } from './createPreference';
import { buildUserPreferenceKey, type PreferenceStorageChoice } from './preferenceStorage';

export const DEFAULT_VOCAB_PRACTICE_MODE: VocabPracticeMode = 'traditional';

/** `collectionId` names a wordbook, or a topic of the beginner village. */
type Collection = { collectionId: string; userId?: string | null; storage?: PreferenceStorageChoice };

export function vocabPracticeModePreferenceKey(
  userId: string | null | undefined,
  collectionId: string,
): string {
  return buildUserPreferenceKey('brisvanel:vocab-practice-mode', userId, collectionId);
}

const practiceMode = createPreference({
  getKey: ({ userId, collectionId }: Collection) => vocabPracticeModePreferenceKey(userId, collectionId),
  parse: (text) => (isVocabPracticeMode(text) ? text : undefined),
});

export async function readStoredVocabPracticeMode({
  fallback = DEFAULT_VOCAB_PRACTICE_MODE,
  ...collection
}: Collection & { fallback?: VocabPracticeMode }): Promise<VocabPracticeMode> {
  return (await practiceMode.read(collection)) ?? fallback;
}

export function saveStoredVocabPracticeMode({
  mode,
  ...collection
}: Collection & { mode: VocabPracticeMode }): Promise<void> {
  return practiceMode.save(collection, mode);
}
