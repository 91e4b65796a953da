import { createSerialQueue } from '@/platform/serialQueue';
import { createPreference } from '@/storage/createPreference';
import { buildUserPreferenceKey } from '@/storage/preferenceStorage';
import type { VocabStudySource } from '../studySources';
import type { VocabLearnedRequest } from '../vocabRecords';

/** A learned mark, kept under its learner's key. */
export type StoredMark = { source: VocabStudySource; request: VocabLearnedRequest };

/** Wordbooks may number their words alike. */
export function getMarkedWordKey(
  { sourceType }: VocabStudySource,
  { collectionId, collectionItemId }: Pick<VocabLearnedRequest, 'collectionId' | 'collectionItemId'>,
): string {
  return JSON.stringify([sourceType || 'wordCollection', collectionId, collectionItemId]);
}

const unsentMarks = createPreference({
  getKey: ({ userId }: { userId: string }) =>
    buildUserPreferenceKey('brisvanel:unsent-learned-marks', userId),
  parse: (text) =>
    (JSON.parse(text) as Partial<StoredMark>[]).filter((mark): mark is StoredMark =>
      Boolean(mark.source && mark.request?.idempotencyKey),
    ),
  format: JSON.stringify,
});

// The list is read, changed and written: never twice at once.
const inTurn = createSerialQueue();

/** What an application that was closed meanwhile has yet to tell the server. */
export function readStoredMarks(userId: string): Promise<StoredMark[]> {
  return inTurn(async () => (await unsentMarks.read({ userId })) ?? []).catch(() => []);
}

/** Keeps a word's mark, or forgets it. Where the phone can't, marks last as long as the application runs. */
export function storeMark(userId: string, { source, request }: StoredMark, isUnsent: boolean): void {
  const wordKey = getMarkedWordKey(source, request);
  void inTurn(async () => {
    const stored = (await unsentMarks.read({ userId })) ?? [];
    const others = stored.filter((mark) => getMarkedWordKey(mark.source, mark.request) !== wordKey);
    const isStored = others.length < stored.length;
    if (isStored === isUnsent) return;
    const marks = isUnsent ? [...others, { source, request }] : others;
    await (marks.length > 0 ? unsentMarks.save({ userId }, marks) : unsentMarks.clear({ userId }));
  }).catch(() => {});
}
