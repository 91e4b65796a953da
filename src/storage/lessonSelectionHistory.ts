import { createPreference } from './createPreference';
import { buildUserPreferenceKey, type PreferenceStorageChoice } from './preferenceStorage';

/** `contentKey` names the list of lessons or groups. */
type Content = { contentKey: string; userId?: string | null; storage?: PreferenceStorageChoice };

/** How far a list of lessons or groups has been loaded. */
export type LessonSelectionLoadState = { loadedCount: number; hasNextPage: boolean };

export function lessonSelectionHistoryKey(userId: string | null | undefined, contentKey: string): string {
  return buildUserPreferenceKey('brisvanel:lesson-selection-history', userId, contentKey);
}

const lastLesson = createPreference({
  getKey: ({ userId, contentKey }: Content) => lessonSelectionHistoryKey(userId, contentKey),
  parse(text) {
    const index = /^\s*\d+\s*$/.test(text) ? Number(text) : undefined;
    return isLessonIndex(index) ? index : undefined;
  },
});

// Remembering the place is a convenience: where it fails, the learner is not troubled with it.

/** The lesson or group that the learner last opened in a list; null when none is known. */
export async function readLessonSelectionHistory(content: Content): Promise<number | null> {
  return (await lastLesson.read(content).catch(() => undefined)) ?? null;
}

export async function writeLessonSelectionHistory({
  index,
  ...content
}: Content & { index: number }): Promise<void> {
  await lastLesson.save(content, index).catch(() => {});
}

/** Loads further pages until the list holds the lesson at `targetIndex`. Tells whether it does. */
export async function ensureLessonSelectionIndexLoaded({
  initialState,
  loadNextPage,
  targetIndex,
}: {
  initialState: LessonSelectionLoadState;
  loadNextPage: () => Promise<LessonSelectionLoadState>;
  targetIndex: number;
}): Promise<boolean> {
  if (!isLessonIndex(targetIndex)) return false;
  let state = initialState;
  while (state.loadedCount <= targetIndex && state.hasNextPage) {
    const next = await loadNextPage();
    if (next.loadedCount <= state.loadedCount) return false;
    state = next;
  }
  return state.loadedCount > targetIndex;
}

function isLessonIndex(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) >= 0;
}
