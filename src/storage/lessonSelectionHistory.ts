import {
  buildUserPreferenceKey,
  resolvePreferenceStorage,
  type PreferenceStorageChoice,
} from './preferenceStorage';

/** `contentKey` names the list of lessons or groups. */
type Content = { contentKey: string; userId?: string | null; storage?: PreferenceStorageChoice };

/** How far a list of lessons or groups has been loaded. */
export type LessonSelectionLoadState = { loadedCount: number; hasNextPage: boolean };

export function lessonSelectionHistoryKey(userId: string | null | undefined, contentKey: string): string {
  return buildUserPreferenceKey('brisvanel:lesson-selection-history', userId, contentKey);
}

/** The lesson or group that the learner last opened in a list; null when none is known. */
export async function readLessonSelectionHistory({
  contentKey,
  storage,
  userId,
}: Content): Promise<number | null> {
  const preferences = await resolvePreferenceStorage(storage);
  const stored = await preferences?.getItem(lessonSelectionHistoryKey(userId, contentKey)).catch(() => null);
  const index = stored && /^\s*\d+\s*$/.test(stored) ? Number(stored) : null;
  return isLessonIndex(index) ? index : null;
}

/** Remembering the place is a convenience: where it fails, the learner is not troubled with it. */
export async function writeLessonSelectionHistory({
  contentKey,
  index,
  storage,
  userId,
}: Content & { index: number }): Promise<void> {
  if (!isLessonIndex(index)) return;
  const preferences = await resolvePreferenceStorage(storage);
  await preferences?.setItem(lessonSelectionHistoryKey(userId, contentKey), String(index)).catch(() => {});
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
