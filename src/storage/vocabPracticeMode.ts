import {
  buildUserPreferenceKey,
  resolvePreferenceStorage,
  type PreferenceStorageChoice,
} from './preferenceStorage';

export const VOCAB_PRACTICE_MODES = ['traditional', 'flashcard', 'choice', 'dictation', 'radio'] as const;
export type VocabPracticeMode = (typeof VOCAB_PRACTICE_MODES)[number];
export const DEFAULT_VOCAB_PRACTICE_MODE: VocabPracticeMode = 'traditional';

/** `collectionId` names a wordbook, or a topic of the beginner village. */
type Collection = { collectionId: string; userId?: string | null; storage?: PreferenceStorageChoice };

export function vocabPracticeModePreferenceKey(
  userId: string | null | undefined,
  collectionId: string,
): string {
  return buildUserPreferenceKey('brisvanel:vocab-practice-mode', userId, collectionId);
}

export function isVocabPracticeMode(value: unknown): value is VocabPracticeMode {
  return (VOCAB_PRACTICE_MODES as readonly unknown[]).includes(value);
}

export async function readStoredVocabPracticeMode({
  collectionId,
  fallback = DEFAULT_VOCAB_PRACTICE_MODE,
  storage,
  userId,
}: Collection & { fallback?: VocabPracticeMode }): Promise<VocabPracticeMode> {
  const preferences = await resolvePreferenceStorage(storage);
  const stored = await preferences?.getItem(vocabPracticeModePreferenceKey(userId, collectionId));
  return isVocabPracticeMode(stored) ? stored : fallback;
}

export async function saveStoredVocabPracticeMode({
  collectionId,
  mode,
  storage,
  userId,
}: Collection & { mode: VocabPracticeMode }): Promise<void> {
  const preferences = await resolvePreferenceStorage(storage);
  await preferences?.setItem(vocabPracticeModePreferenceKey(userId, collectionId), mode);
}
