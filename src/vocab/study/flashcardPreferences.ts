import {
  buildUserPreferenceKey,
  resolvePreferenceStorage,
  type PreferenceStorageChoice,
} from '@/storage/preferenceStorage';
import type { LessonAddress } from './lessonAddress';

// What goes wrong in here costs the learner a convenience, and is not worth telling.

const PROMPT_DISMISSED_KEY = 'brisvanel:flashcard-word-definition-prompt-dismissed';

/** One lesson of one learner. */
export type FlashcardProgressScope = Pick<LessonAddress, 'collectionId' | 'source'> & { userId: string };

export function flashcardProgressPreferenceKey({ userId, collectionId, source }: FlashcardProgressScope) {
  const { sourceType, releaseId, topicId, groupIndex, groupStart, groupSize, sourceCursor } = source;
  return buildUserPreferenceKey(
    'brisvanel:flashcard-progress',
    userId,
    sourceType || 'wordCollection',
    collectionId,
    ...[releaseId, topicId, groupIndex, groupStart, groupSize, sourceCursor].map((field) => field ?? ''),
  );
}

/** The item whose card the learner saw last in a lesson that is not through yet. */
export async function readFlashcardProgress(
  scope: FlashcardProgressScope,
  storage?: PreferenceStorageChoice,
): Promise<string | undefined> {
  const preferences = await resolvePreferenceStorage(storage);
  const stored = await preferences?.getItem(flashcardProgressPreferenceKey(scope)).catch(() => null);
  return stored?.trim() || undefined;
}

export async function writeFlashcardProgress(
  scope: FlashcardProgressScope,
  collectionItemId: string,
  storage?: PreferenceStorageChoice,
): Promise<void> {
  if (!collectionItemId.trim()) return;
  const preferences = await resolvePreferenceStorage(storage);
  await preferences?.setItem(flashcardProgressPreferenceKey(scope), collectionItemId).catch(() => {});
}

export async function clearFlashcardProgress(
  scope: FlashcardProgressScope,
  storage?: PreferenceStorageChoice,
): Promise<void> {
  const preferences = await resolvePreferenceStorage(storage);
  const key = flashcardProgressPreferenceKey(scope);
  await (preferences?.removeItem?.(key) ?? preferences?.setItem(key, ''))?.catch(() => {});
}

/** Whether the learner wants no more to be told how to turn a card. */
export async function isFlashcardPromptDismissed(storage?: PreferenceStorageChoice): Promise<boolean> {
  const preferences = await resolvePreferenceStorage(storage);
  return (await preferences?.getItem(PROMPT_DISMISSED_KEY).catch(() => null)) === 'true';
}

export async function dismissFlashcardPrompt(storage?: PreferenceStorageChoice): Promise<void> {
  const preferences = await resolvePreferenceStorage(storage);
  await preferences?.setItem(PROMPT_DISMISSED_KEY, 'true').catch(() => {});
}
