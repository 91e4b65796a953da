import { createPreference } from '@/storage/createPreference';
import { buildUserPreferenceKey } from '@/storage/preferenceStorage';
import type { LessonAddress } from '../lessonAddress';

/** One lesson of one learner. */
type Deck = Pick<LessonAddress, 'collectionId' | 'source'> & { userId: string };

/** The item whose card the learner saw last, until the lesson is through. */
export const flashcardProgress = createPreference({
  getKey({ userId, collectionId, source }: Deck) {
    const { sourceType, releaseId, topicId, groupIndex, groupStart, groupSize, sourceCursor } = source;
    return buildUserPreferenceKey(
      'brisvanel:flashcard-progress',
      userId,
      sourceType || 'wordCollection',
      collectionId,
      ...[releaseId, topicId, groupIndex, groupStart, groupSize, sourceCursor].map((field) => field ?? ''),
    );
  },
  parse: (text) => text.trim() || undefined,
});

/** Whether the learner wants no more to be told how to turn a card. One answer for the whole device. */
export const flashcardPromptDismissed = createPreference({
  getKey: (_device: object) => 'brisvanel:flashcard-word-definition-prompt-dismissed',
  parse: (text) => text === 'true' || undefined,
});
