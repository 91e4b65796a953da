import { infiniteQueryOptions, queryOptions, skipToken } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import type { PagedInfiniteQueryOptions } from '@/ui/lists/usePagedInfiniteQuery';
import type {
  ExamPaperCatalogPage,
  ExamPaperCatalogQuery,
  ExamPaperPracticeModule,
  ExamPaperSummary,
  ExamPaperWrongQuestion,
  ExamPaperWrongQuestionPage,
  ExamPaperWrongQuestionQuery,
} from './examPaperRecords';
import {
  fetchActiveExamPapers,
  fetchExamPaperCatalog,
  fetchExamPaperOverview,
  fetchExamPaperPracticeGroup,
  fetchExamPaperPracticeLessons,
  fetchExamPaperTags,
  fetchExamPaperWrongQuestions,
} from './examPapersApi';
import { isBeingGraded } from './practice/isBeingGraded';

const BANK_STALE_AFTER_MS = 30_000;
const PAGE_SIZE = 20;

/** A shorter key stands for all that begin with it. A session belongs to one learner, so its keys name none. */
export const examPaperQueryKeys = {
  all: ['exam-papers'] as const,
  tags: (userId: string) => ['exam-papers', 'tags', userId] as const,
  catalog: (userId: string, query: Omit<ExamPaperCatalogQuery, 'page'>) =>
    ['exam-papers', 'catalog', userId, query] as const,
  active: (userId: string) => ['exam-papers', 'active', userId] as const,
  overview: (userId: string, paperId: string) => ['exam-papers', 'overview', userId, paperId] as const,
  lessons: (
    userId: string,
    paperId: string,
    { category, practiceCategoryKey }: ExamPaperPracticeModule,
    lessonSize: number | undefined,
  ) => ['exam-papers', 'lessons', userId, paperId, practiceCategoryKey ?? category, lessonSize] as const,
  session: (sessionId: string) => ['exam-papers', 'session', sessionId] as const,
  group: (sessionId: string, visit: number) =>
    [...examPaperQueryKeys.session(sessionId), 'group', visit] as const,
  wrongRoot: (userId: string) => ['exam-papers', 'wrong', userId] as const,
  wrong: (userId: string, query: Partial<ExamPaperWrongQuestionQuery>) =>
    [...examPaperQueryKeys.wrongRoot(userId), query] as const,
};

/** The learner's bank. */
export function buildActiveExamPapersQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: examPaperQueryKeys.active(userId),
    queryFn: accessToken ? ({ signal }) => fetchActiveExamPapers(accessToken, signal) : skipToken,
    staleTime: BANK_STALE_AFTER_MS,
  });
}

/** The catalogue page by page, for `usePagedInfiniteQuery`. */
export function buildExamPaperCatalogQuery(
  { userId, accessToken }: Asker,
  filters: Omit<ExamPaperCatalogQuery, 'page' | 'pageSize'>,
): PagedInfiniteQueryOptions<ExamPaperSummary, ExamPaperCatalogPage> {
  const query = { ...filters, pageSize: PAGE_SIZE };
  return {
    queryKey: examPaperQueryKeys.catalog(userId, query),
    fetchPage: accessToken
      ? ({ page, signal }) => fetchExamPaperCatalog(accessToken, { ...query, page }, signal)
      : skipToken,
    pageSize: PAGE_SIZE,
  };
}

export function buildExamPaperTagsQuery({ userId, accessToken }: Asker) {
  return queryOptions({
    queryKey: examPaperQueryKeys.tags(userId),
    queryFn: accessToken ? ({ signal }) => fetchExamPaperTags(accessToken, signal) : skipToken,
  });
}

export function buildExamPaperOverviewQuery({ userId, accessToken }: Asker, paperId: string) {
  return queryOptions({
    queryKey: examPaperQueryKeys.overview(userId, paperId),
    queryFn:
      accessToken && paperId
        ? ({ signal }) => fetchExamPaperOverview(accessToken, paperId, signal)
        : skipToken,
  });
}

/** The lessons of a category, of one size. Without a size nobody knows yet what to ask for. */
export function buildExamPaperLessonsQuery(
  { userId, accessToken }: Asker,
  paperId: string,
  practised: ExamPaperPracticeModule,
  lessonSize: number | undefined,
) {
  return infiniteQueryOptions({
    queryKey: examPaperQueryKeys.lessons(userId, paperId, practised, lessonSize),
    queryFn:
      accessToken && paperId && lessonSize
        ? ({ pageParam: page, signal }) => {
            const query = { ...practised, perLessonCount: lessonSize, page, pageSize: PAGE_SIZE };
            return fetchExamPaperPracticeLessons(accessToken, paperId, query, signal);
          }
        : skipToken,
    initialPageParam: 1,
    getNextPageParam: ({ meta }) => (meta.page < meta.totalPages ? meta.page + 1 : undefined),
  });
}

/** A page of practice never begins with an old answer. */
export const EXAM_PAPER_PRACTICE_QUERY_POLICY = {
  staleTime: 0,
  gcTime: 0,
  refetchOnMount: 'always',
} as const;

const GRADING_READ_INTERVAL_MS = 1_500;

export type PracticeVisit = {
  /** Each group that is opened has an answer of its own, though it was open before. */
  number: number;
  /** Left out: the group at which the session stands. */
  groupId?: string;
};

export function buildPracticeGroupQuery(
  { accessToken }: Asker,
  sessionId: string,
  { number, groupId }: PracticeVisit,
) {
  return queryOptions({
    ...EXAM_PAPER_PRACTICE_QUERY_POLICY,
    queryKey: examPaperQueryKeys.group(sessionId, number),
    queryFn:
      accessToken && sessionId
        ? ({ signal }) => fetchExamPaperPracticeGroup(accessToken, sessionId, groupId, signal)
        : skipToken,
    // Never while a read is still running: the next one is counted from its end.
    refetchInterval: ({ state: { data } }) => data && isBeingGraded(data) && GRADING_READ_INTERVAL_MS,
    meta: { isRepeated: true },
  });
}

/** One answer serves the tab's count and the overview of the whole wrong-question book. */
const WRONG_BOOK_SUMMARY = { status: 'unresolved', page: 1, pageSize: 1 } as const;

/** How much the wrong-question book holds, of one paper or of all. */
export function buildWrongBookSummaryQuery({ userId, accessToken }: Asker, paperId?: string) {
  const query = paperId ? { paperId, ...WRONG_BOOK_SUMMARY } : WRONG_BOOK_SUMMARY;
  return queryOptions({
    queryKey: examPaperQueryKeys.wrong(userId, query),
    queryFn: accessToken
      ? ({ signal }) => fetchExamPaperWrongQuestions(accessToken, query, signal)
      : skipToken,
    staleTime: BANK_STALE_AFTER_MS,
  });
}

/** A list of the wrong-question book page by page, for `usePagedInfiniteQuery`. */
export function buildWrongQuestionsQuery(
  { userId, accessToken }: Asker,
  query: Omit<ExamPaperWrongQuestionQuery, 'page'>,
): PagedInfiniteQueryOptions<ExamPaperWrongQuestion, ExamPaperWrongQuestionPage> {
  return {
    queryKey: examPaperQueryKeys.wrong(userId, query),
    fetchPage: accessToken
      ? ({ page, signal }) => fetchExamPaperWrongQuestions(accessToken, { ...query, page }, signal)
      : skipToken,
    pageSize: query.pageSize,
  };
}
