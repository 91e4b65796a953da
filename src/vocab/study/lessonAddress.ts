import { type AppRouteParams, readRouteText } from '@/platform/router';
import type { VocabStudySource } from '../studySources';

/** What routes mean that name no wordbook. */
export const VOCAB_STUDY_DEFAULT_COLLECTION_ID = 'starter';

/** Which lesson a study route leads to. */
export type LessonAddress = {
  collectionId: string;
  /** The route's own texts, for requests and keys; what the route lacks is absent. */
  source: {
    [Name in keyof VocabStudySource]: string;
  };
  /** Tells lessons apart: give it to the view that keeps a lesson's state, so that another lesson begins anew. */
  key: string;
  /** "第 3 课"; none when the route leads to a whole source. */
  label: string | undefined;
};

const SOURCE_PARAMS = [
  'sourceType',
  'releaseId',
  'topicId',
  'groupIndex',
  'groupSize',
  'groupStart',
  'sourceCursor',
] as const;

export function readLessonAddress(params: AppRouteParams): LessonAddress {
  const source: LessonAddress['source'] = {};
  for (const name of SOURCE_PARAMS) {
    if (params[name] !== undefined) source[name] = readRouteText(params[name]);
  }
  const collectionId =
    readRouteText(params.collectionId) || readRouteText(params.bookId) || VOCAB_STUDY_DEFAULT_COLLECTION_ID;
  return {
    collectionId,
    source,
    key: JSON.stringify([collectionId, source]),
    label: source.groupIndex ? `第 ${source.groupIndex} 课` : undefined,
  };
}
