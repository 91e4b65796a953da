import { isVocabPracticeMode, type AppRouteName, type VocabPracticeMode } from '@/contracts';
import { readWholeNumber } from '@/storage/readWholeNumber';
import type { VocabStudySource } from './studySources';

export type VocabStudyRoute = { pathname: string; params: Record<string, string> };

type SourceOfRoute = { [Name in keyof VocabStudySource]: VocabStudySource[Name] | null };

/** The way to a source's lessons or, with the target "mode", into one of them. */
export function getVocabStudyRoute(
  mode: string,
  collectionId: string,
  { target, ...source }: SourceOfRoute & { target?: 'mode' } = {},
): VocabStudyRoute | null {
  if (target !== 'mode') {
    return {
      pathname: '/vocab-study-groups',
      params: { collectionId, mode, ...buildSourceParams(source) },
    };
  }
  if (!isVocabPracticeMode(mode)) return null;
  const page: AppRouteName = `vocab-${mode}`;
  return { pathname: `/${page}`, params: buildVocabStudyRouteParams(collectionId, source) };
}

export function buildVocabStudyRouteParams(
  collectionId: string,
  { groupIndex, groupSize, groupStart, sourceCursor, ...source }: SourceOfRoute,
): Record<string, string> {
  const lesson = Object.entries({ groupIndex, groupSize, groupStart, sourceCursor }).flatMap(
    ([name, value]): [string, string][] => {
      const text = String(value ?? '');
      return text.trim() ? [[name, text]] : [];
    },
  );
  return { collectionId, ...buildSourceParams(source), ...Object.fromEntries(lesson) };
}

function buildSourceParams({ sourceType, releaseId, topicId }: SourceOfRoute): Record<string, string> {
  return {
    ...(sourceType && { sourceType }),
    ...(releaseId && { releaseId }),
    ...(topicId && { topicId }),
  };
}

/** Where a lesson stands in its source. */
export type VocabNextStudyRouteState = VocabStudySource & {
  /** Items of the whole source; 0 while they aren't known. */
  totalItems: number;
  /** Items that this lesson really has: the last one may be short. */
  currentItemCount: number;
  /** Leads to the next lesson of favourites. */
  nextSourceCursor?: string | null;
};

/** The way to the lesson after this one, in the same mode and size; none after the last. */
export function getNextVocabStudyRoute(
  mode: VocabPracticeMode,
  collectionId: string,
  state: VocabNextStudyRouteState,
): VocabStudyRoute | null {
  const start = readWholeNumber(state.groupStart) ?? -1;
  const groupSize = readWholeNumber(state.groupSize) ?? 0;
  const total = readWholeNumber(state.totalItems) ?? 0;
  if (start < 0 || groupSize <= 0 || total <= 0) return null;

  const count = readWholeNumber(state.currentItemCount) ?? 0;
  const groupStart = start + (count > 0 ? count : groupSize);
  if (groupStart >= total) return null;

  const { sourceType, releaseId, topicId, nextSourceCursor } = state;
  const isFavorites = sourceType === 'wordbookFavorites';
  if (isFavorites && !nextSourceCursor) return null;

  const number = readWholeNumber(state.groupIndex) ?? 0;
  return getVocabStudyRoute(mode, collectionId, {
    target: 'mode',
    groupIndex: number > 0 ? number + 1 : Math.floor(groupStart / groupSize) + 1,
    groupSize,
    groupStart,
    sourceCursor: isFavorites ? nextSourceCursor : undefined,
    sourceType,
    releaseId,
    topicId,
  });
}
