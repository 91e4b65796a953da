import {
  infiniteQueryOptions,
  type QueryClient,
  type QueryKey,
  queryOptions,
  skipToken,
} from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import type { LessonAddress } from './study/lessonAddress';
import {
  fetchVocabChoiceQuestionsForSource,
  fetchVocabStudyGroupForSource,
  fetchVocabStudyGroupsForSource,
  type VocabStudySource,
} from './studySources';
import {
  fetchActiveWordbooks,
  fetchBeginnerVillageVocabularyFavoriteStatus,
  fetchVocabBooks,
  fetchVocabBookTags,
  fetchWordbookFavoriteStatus,
} from './vocabLearningApi';
import type { VocabBook } from './vocabRecords';

const CATALOGUE_STALE_AFTER_MS = 60_000;
const LEARNER_LIST_STALE_AFTER_MS = 30_000;
const CATALOGUE_PAGE_SIZE = 20;
const VOCAB_STUDY_GROUPS_PAGE_SIZE = 20;

export type CatalogueFilters = { keyword?: string; tagId?: string };
export type WordbookItem = { collectionId: string; collectionItemId: string };
export type BeginnerItem = { releaseId: string; topicId: string; vocabularyItemId: string };

const getSourceType = ({ sourceType }: VocabStudySource) => sourceType || 'wordCollection';

/** Begins the keys under which the beginner village keeps its published release, for each learner. */
export const BEGINNER_RELEASE_KEY = ['beginner-village', 'bundle'] as const;

/** A shorter key stands for all that begin with it. */
export const vocabQueryKeys = {
  /** The catalogue as one list, and all its pages. */
  books: (userId: string) => ['vocab-learning', 'books', userId] as const,
  bookPages: (userId: string, filters: CatalogueFilters, pageSize: number) =>
    [...vocabQueryKeys.books(userId), filters, pageSize] as const,
  bookTags: ['vocab-learning', 'book-tags'] as const,
  activeWordbooks: (userId: string) => ['vocab-learning', 'active-wordbooks', userId] as const,
  allLessonLists: (userId: string) => ['vocab-learning', 'groups', userId] as const,
  /** A source's lessons, whatever their size. */
  lessonLists: (userId: string, source: VocabStudySource, collectionId: string) =>
    [
      ...vocabQueryKeys.allLessonLists(userId),
      getSourceType(source),
      source.releaseId ?? '',
      source.topicId ?? '',
      collectionId,
    ] as const,
  allLessons: ['vocab-learning', 'group'] as const,
  allChoiceQuestions: ['vocab-learning', 'choice-questions'] as const,
  lesson: (userId: string, { collectionId, source }: Pick<LessonAddress, 'collectionId' | 'source'>) =>
    [
      ...vocabQueryKeys.allLessons,
      userId,
      getSourceType(source),
      collectionId,
      source.groupStart,
      source.groupSize,
      source.sourceCursor ?? '',
    ] as const,
  /** Lists and single marks. */
  allFavorites: ['dictionary', 'wordbook-favorites'] as const,
  favorites: (userId: string) => [...vocabQueryKeys.allFavorites, userId] as const,
  favoriteStatus: (userId: string, { collectionId, collectionItemId }: WordbookItem) =>
    [...vocabQueryKeys.allFavorites, 'status', userId, collectionId, collectionItemId] as const,
  beginnerFavoriteStatus: (userId: string, { releaseId, topicId, vocabularyItemId }: BeginnerItem) =>
    ['beginner-village', 'vocabulary-favorite', userId, releaseId, topicId, vocabularyItemId] as const,
};

export function getVocabChoiceQuestionsQueryKey(
  userId: string,
  collectionId: string,
  sessionKey: string,
  source: VocabStudySource = {},
) {
  const { releaseId = '', topicId = '', groupIndex = '', groupSize = '', groupStart = '' } = source;
  return [
    ...vocabQueryKeys.allChoiceQuestions,
    userId,
    collectionId,
    sessionKey,
    getSourceType(source),
    releaseId,
    topicId,
    String(groupIndex),
    String(groupSize),
    String(groupStart),
    source.sourceCursor ?? '',
  ] as const;
}

/** The whole catalogue. */
export function buildVocabBooksQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: vocabQueryKeys.books(userId),
    queryFn: ({ signal }) => fetchVocabBooks(accessToken, {}, signal),
    staleTime: CATALOGUE_STALE_AFTER_MS,
  });
}

/** The catalogue page by page, for `usePagedInfiniteQuery`. */
export function buildVocabBookPagesQuery(
  { userId, accessToken }: Asker,
  filters: CatalogueFilters,
): PagedInfiniteQueryOptions<VocabBook> {
  return {
    queryKey: vocabQueryKeys.bookPages(userId, filters, CATALOGUE_PAGE_SIZE),
    fetchPage: ({ signal, ...page }) => fetchVocabBooks(accessToken, { ...filters, ...page }, signal),
    pageSize: CATALOGUE_PAGE_SIZE,
    enabled: accessToken !== null,
    staleTime: CATALOGUE_STALE_AFTER_MS,
  };
}

export function buildVocabBookTagsQuery({ accessToken }: Asker) {
  return queryOptions({
    queryKey: vocabQueryKeys.bookTags,
    queryFn: accessToken ? ({ signal }) => fetchVocabBookTags(accessToken, signal) : skipToken,
    staleTime: CATALOGUE_STALE_AFTER_MS,
  });
}

export function buildActiveWordbooksQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: vocabQueryKeys.activeWordbooks(userId),
    queryFn: accessToken ? ({ signal }) => fetchActiveWordbooks(accessToken, signal) : skipToken,
    staleTime: LEARNER_LIST_STALE_AFTER_MS,
  });
}

/** The village may have gone on to another release: its lessons say so themselves, in other words than the server. */
const getLessonMeta = (source: VocabStudySource) => ({
  suppressGlobalError: getSourceType(source) === 'beginnerVillage',
});

/** A source's lessons of one size. Without a size nobody knows yet what to ask for. */
export function buildLessonListQuery(
  { userId, accessToken }: Asker,
  { collectionId, source }: LessonAddress,
  groupSize: number | undefined,
) {
  return infiniteQueryOptions({
    queryKey: [...vocabQueryKeys.lessonLists(userId, source, collectionId), groupSize] as const,
    queryFn:
      accessToken && groupSize
        ? ({ pageParam: page, signal }) =>
            fetchVocabStudyGroupsForSource(
              accessToken,
              source,
              { collectionId, groupSize, page, pageSize: VOCAB_STUDY_GROUPS_PAGE_SIZE },
              signal,
            )
        : skipToken,
    initialPageParam: 1,
    getNextPageParam: ({ page, totalPages }) => (page < totalPages ? page + 1 : undefined),
    meta: getLessonMeta(source),
  });
}

export function buildLessonQuery(
  { userId, accessToken }: Asker,
  { collectionId, source }: Pick<LessonAddress, 'collectionId' | 'source'>,
) {
  const { groupStart = 0, groupSize = 20 } = source;
  const lesson = { collectionId, groupStart, groupSize };
  return queryOptions({
    queryKey: vocabQueryKeys.lesson(userId, { collectionId, source }),
    queryFn: accessToken
      ? ({ signal }) => fetchVocabStudyGroupForSource(accessToken, source, lesson, signal)
      : skipToken,
    meta: getLessonMeta(source),
  });
}

/** `sessionKey` is new on every visit: within it, the same questions come again. */
export function buildChoiceQuestionsQuery(
  { userId, accessToken }: Asker,
  { collectionId, source }: LessonAddress,
  sessionKey: string,
) {
  const set = { collectionId, sessionKey };
  return queryOptions({
    queryKey: getVocabChoiceQuestionsQueryKey(userId, collectionId, sessionKey, source),
    queryFn: accessToken
      ? ({ signal }) => fetchVocabChoiceQuestionsForSource(accessToken, source, set, signal)
      : skipToken,
    meta: getLessonMeta(source),
  });
}

export function buildWordbookFavoriteStatusQuery({ userId, accessToken }: Asker, item: WordbookItem) {
  const { collectionId, collectionItemId } = item;
  return queryOptions({
    queryKey: vocabQueryKeys.favoriteStatus(userId, item),
    queryFn: accessToken
      ? ({ signal }) => fetchWordbookFavoriteStatus(accessToken, collectionId, collectionItemId, signal)
      : skipToken,
    staleTime: LEARNER_LIST_STALE_AFTER_MS,
  });
}

export function buildBeginnerFavoriteStatusQuery({ userId, accessToken }: Asker, item: BeginnerItem) {
  const { releaseId, topicId, vocabularyItemId } = item;
  return queryOptions({
    queryKey: vocabQueryKeys.beginnerFavoriteStatus(userId, item),
    queryFn: accessToken
      ? ({ signal }) =>
          fetchBeginnerVillageVocabularyFavoriteStatus(
            accessToken,
            releaseId,
            topicId,
            vocabularyItemId,
            signal,
          )
      : skipToken,
    staleTime: LEARNER_LIST_STALE_AFTER_MS,
  });
}

/**
 * After something was learned, in whatever way. An open lesson shows it already, and the lists below are asked for when
 * the learner comes back to them. Who is there by then sees the new figures at once.
 */
export function refreshStudyProgress(queryClient: QueryClient, userId: string): void {
  const lessons = [...vocabQueryKeys.allLessons, userId];
  const questions = [...vocabQueryKeys.allChoiceQuestions, userId];
  const isStudying = [lessons, questions].some(
    (queryKey) => queryClient.getQueryCache().findAll({ queryKey, type: 'active' }).length > 0,
  );
  markOutdated(queryClient, lessons);
  for (const queryKey of [
    vocabQueryKeys.allLessonLists(userId),
    vocabQueryKeys.activeWordbooks(userId),
    vocabQueryKeys.books(userId),
  ]) {
    if (isStudying) markOutdated(queryClient, queryKey);
    else void queryClient.invalidateQueries({ queryKey });
  }
}

/** Asks for nothing now, unless an answer is on its way, which would be older than the change. */
function markOutdated(queryClient: QueryClient, queryKey: QueryKey): void {
  void queryClient.invalidateQueries({ queryKey, refetchType: 'none' });
  void queryClient.invalidateQueries({ queryKey, fetchStatus: 'fetching' });
}
