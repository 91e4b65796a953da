/*
 * Talks to the server about exam papers: the catalogue, the learner's bank, practice sessions and
 * the wrong-question book. Each function builds a path, a query or a body, and passes it with the
 * access token to one shared client. Reads also take an abort signal, which the query builders
 * supply. Where the answer matters, a schema goes along and gives the result its type; the writes
 * that return nothing use `fetchAnswer` without one.
 */
import * as v from 'valibot';
import { listOf } from '@/session/answers';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import {
  ActiveExamPaper,
  type ExamPaperAnswer,
  ExamPaperCatalogPage,
  type ExamPaperCatalogQuery,
  type ExamPaperLessonsQuery,
  ExamPaperOverview,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeLessonsPage,
  type ExamPaperPracticeResetRequest,
  ExamPaperPracticeSession,
  type ExamPaperPracticeSessionRequest,
  ExamPaperSubmissionResult,
  ExamPaperTag,
  ExamPaperWrongBookState,
  ExamPaperWrongQuestionPage,
  type ExamPaperWrongQuestionQuery,
  type ExamPaperWrongReviewRequest,
} from './examPaperRecords';

/**
 * Adds nothing to its parent but a class of its own, so that `instanceof` can tell a failure of
 * these calls from others.
 */
export class MobileExamPaperApiError extends MobileApiError {}

const { fetchAnswer, fetchJson } = createApiClient({
  errorClass: MobileExamPaperApiError,
  noAnswerMessage: '无法连接试卷服务，请检查网络后重试。',
  refusalMessage: '试卷请求失败，请稍后重试。',
});

/** The most that one answer brings. */
const WHOLE_PAGE_SIZE = 100;

export function fetchExamPaperCatalog(
  accessToken: string,
  { keyword, ...query }: ExamPaperCatalogQuery,
  signal?: AbortSignal,
): Promise<ExamPaperCatalogPage> {
  // An empty keyword is sent as undefined, so a cleared search box asks the same as no search at
  // all.
  return fetchJson('/exam-papers', {
    accessToken,
    query: { ...query, keyword: keyword || undefined },
    signal,
    schema: ExamPaperCatalogPage,
  });
}

export function fetchExamPaperTags(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ExamPaperTag[] }> {
  return fetchJson('/exam-papers/tags', {
    accessToken,
    signal,
    schema: v.object({ items: listOf(ExamPaperTag) }),
  });
}

export function fetchActiveExamPapers(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ActiveExamPaper[] }> {
  return fetchJson('/exam-papers/active', {
    accessToken,
    signal,
    schema: v.object({ items: listOf(ActiveExamPaper) }),
  });
}

export function fetchExamPaperOverview(
  accessToken: string,
  paperId: string,
  signal?: AbortSignal,
): Promise<ExamPaperOverview> {
  // Encoding keeps the id within one segment of the path: `a/b` becomes `a%2Fb` and can't lead to
  // another route.
  return fetchJson(`/exam-papers/${encodeURIComponent(paperId)}/overview`, {
    accessToken,
    signal,
    schema: ExamPaperOverview,
  });
}

export async function fetchExamPaperPracticeLessons(
  accessToken: string,
  paperId: string,
  query: ExamPaperLessonsQuery,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeLessonsPage> {
  // Only the size is loosened, and only here, where the size asked for is known. Asked for 5, an
  // answer without a size gives 5, and an answer of 8 stays 8.
  const page = await fetchJson(`/exam-papers/${encodeURIComponent(paperId)}/lessons`, {
    accessToken,
    query,
    signal,
    schema: v.object({
      ...ExamPaperPracticeLessonsPage.entries,
      perLessonCount: v.fallback(v.number(), query.perLessonCount),
    }),
  });
  // `||` and not `??`, as a missing label may arrive as an empty text. Index 0 then becomes 第 1 课.
  const lessons = page.lessons.map((lesson) => ({
    ...lesson,
    lessonLabel: lesson.lessonLabel || `第 ${lesson.lessonIndex + 1} 课`,
  }));
  return { ...page, lessons };
}

export async function addActiveExamPaper(
  accessToken: string,
  body: { paperId: string; idempotencyKey: string },
): Promise<void> {
  // The answer is not handed on, so a caller learns the new state of the bank only by reading it
  // again.
  await fetchAnswer('/exam-papers/active', { accessToken, method: 'POST', body });
}

export async function removeActiveExamPaper(
  accessToken: string,
  paperId: string,
  idempotencyKey: string,
): Promise<void> {
  const path = `/exam-papers/active/${encodeURIComponent(paperId)}`;
  // The key travels in the query here, while the writes by POST carry theirs in the body.
  await fetchAnswer(path, { accessToken, method: 'DELETE', query: { idempotencyKey } });
}

export function createExamPaperPracticeSession(
  accessToken: string,
  body: ExamPaperPracticeSessionRequest,
): Promise<{ session: ExamPaperPracticeSession }> {
  return fetchJson('/exam-papers/sessions', {
    accessToken,
    method: 'POST',
    body,
    schema: v.object({ session: ExamPaperPracticeSession }),
  });
}

/** The first of the sessions is the one to open. */
export function createExamPaperWrongReviewSessions(
  accessToken: string,
  body: ExamPaperWrongReviewRequest,
): Promise<{ sessions: { session: ExamPaperPracticeSession }[] }> {
  return fetchJson('/exam-papers/wrong-review-sessions', {
    accessToken,
    method: 'POST',
    body,
    schema: v.object({ sessions: listOf(v.object({ session: ExamPaperPracticeSession })) }),
  });
}

/** Without a group: the one at which the session stands. */
export function fetchExamPaperPracticeGroup(
  accessToken: string,
  sessionId: string,
  groupId?: string | null,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeGroupView> {
  // Empty text and null both mean no group. An ended session has an empty `currentGroupId`, which
  // may therefore be passed on as it is.
  return fetchJson(`/exam-papers/sessions/${encodeURIComponent(sessionId)}/group`, {
    accessToken,
    query: { groupId: groupId || undefined },
    signal,
    schema: ExamPaperPracticeGroupView,
  });
}

export function submitExamPaperGroup(
  accessToken: string,
  body: {
    sessionId: string;
    paperGroupId: string;
    /**
     * Made by the caller, so that sending the same answers once more can carry the same id.
     */
    clientSubmissionId: string;
    answers: ExamPaperAnswer[];
  },
): Promise<ExamPaperSubmissionResult> {
  // The answer may come before the grading is done. Verdicts still pending are then found by
  // reading the group again.
  return fetchJson('/exam-papers/submissions', {
    accessToken,
    method: 'POST',
    body,
    schema: ExamPaperSubmissionResult,
  });
}

export async function resetExamPaperPracticeRecords(
  accessToken: string,
  body: ExamPaperPracticeResetRequest,
): Promise<void> {
  await fetchAnswer('/exam-papers/practice-resets', { accessToken, method: 'POST', body });
}

export function skipExamPaperGroup(
  accessToken: string,
  { sessionId, ...body }: { sessionId: string; paperGroupId: string; clientEventId: string },
): Promise<{ session: ExamPaperPracticeSession }> {
  // The session is named in the path and left out of the body by the rest pattern. A submission,
  // in contrast, sends it in the body.
  const path = `/exam-papers/sessions/${encodeURIComponent(sessionId)}/skip`;
  return fetchJson(path, {
    accessToken,
    method: 'POST',
    body,
    schema: v.object({ session: ExamPaperPracticeSession }),
  });
}

export function fetchExamPaperWrongQuestions(
  accessToken: string,
  query: ExamPaperWrongQuestionQuery,
  signal?: AbortSignal,
): Promise<ExamPaperWrongQuestionPage> {
  return fetchJson('/exam-papers/wrong-questions', {
    accessToken,
    query,
    signal,
    schema: ExamPaperWrongQuestionPage,
  });
}

/** All pages as one. */
export async function fetchAllExamPaperWrongQuestions(
  accessToken: string,
  query: Omit<ExamPaperWrongQuestionQuery, 'page' | 'pageSize'>,
  signal?: AbortSignal,
): Promise<ExamPaperWrongQuestionPage> {
  const fetchPage = (page: number) =>
    fetchExamPaperWrongQuestions(accessToken, { ...query, page, pageSize: WHOLE_PAGE_SIZE }, signal);
  const first = await fetchPage(1);
  // Covers an empty book as well, where there may be no pages at all. Such an answer keeps its
  // `meta` untouched.
  if (first.meta.totalPages <= 1) return first;

  // With 250 entries there are 3 pages: the array has 2 places, 0 and 1, which ask for pages 2 and
  // 3 at once. `Promise.all` keeps them in this order whichever arrives first, and a single
  // failure fails the whole.
  const others = await Promise.all(
    Array.from({ length: first.meta.totalPages - 1 }, (_, place) => fetchPage(place + 2)),
  );
  // The category summaries are those of the first page. `pageSize` becomes the total, 250 in the
  // example, to fit the joined list.
  return {
    ...first,
    items: [first, ...others].flatMap(({ items }) => items),
    meta: { ...first.meta, pageSize: first.meta.total },
  };
}

export function saveExamPaperWrongGroup(
  accessToken: string,
  body: { sessionId: string; paperGroupId: string; idempotencyKey: string },
): Promise<{ wrongBook: ExamPaperWrongBookState }> {
  // `as const` keeps the method as the literal "POST"; in a separate object it would otherwise
  // widen to any string.
  const request = {
    accessToken,
    method: 'POST',
    body,
    schema: v.object({ wrongBook: ExamPaperWrongBookState }),
  } as const;
  return fetchJson('/exam-papers/wrong-groups', request);
}

export function removeExamPaperWrongGroup(
  accessToken: string,
  paperGroupId: string,
  idempotencyKey: string,
): Promise<{ wrongBook: ExamPaperWrongBookState }> {
  const path = `/exam-papers/wrong-groups/${encodeURIComponent(paperGroupId)}`;
  // Unlike a removal from the bank, this one returns the group's new state, so it can be shown
  // without another read.
  return fetchJson(path, {
    accessToken,
    method: 'DELETE',
    query: { idempotencyKey },
    schema: v.object({ wrongBook: ExamPaperWrongBookState }),
  });
}

/** The server keeps such ids: its log tells by them what a write was about, and when it was made. */
export function createExamPaperClientId(kind: string): string {
  // Every call gives another id, so a retry has to reuse the first one instead of calling again.
  // `slice(2)` cuts off the leading `0.`: a random 0.5 is `0.i` in base 36 and leaves `i`.
  return `exam-paper-${kind}-${Date.now()}-${Math.random().toString(36).slice(2)}`;
}
