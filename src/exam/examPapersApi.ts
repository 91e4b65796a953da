import { type AnswerShape, hasShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import type {
  ActiveExamPaper,
  ExamPaperAnswer,
  ExamPaperCatalogPage,
  ExamPaperCatalogQuery,
  ExamPaperLessonsQuery,
  ExamPaperOverview,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeLessonsPage,
  ExamPaperPracticeResetRequest,
  ExamPaperPracticeSession,
  ExamPaperPracticeSessionRequest,
  ExamPaperSubmissionResult,
  ExamPaperTag,
  ExamPaperWrongBookState,
  ExamPaperWrongQuestionPage,
  ExamPaperWrongQuestionQuery,
  ExamPaperWrongReviewRequest,
} from './examPaperRecords';

export class MobileExamPaperApiError extends MobileApiError {}

const { fetchAnswer, fetchJson } = createApiClient({
  errorClass: MobileExamPaperApiError,
  noAnswerMessage: '无法连接试卷服务，请检查网络后重试。',
  refusalMessage: '试卷请求失败，请稍后重试。',
});

/** The most that one answer brings. */
const WHOLE_PAGE_SIZE = 100;

const META = { page: 0, totalPages: 0, total: 0 };
const SESSION = { id: '' };
const WRONG_BOOK = { wrongBook: { included: true } };

const orNone = (shape: AnswerShape) => (value: unknown) => value == null || hasShape(value, shape);

const QUESTION = {
  id: '',
  questionType: '',
  prompt: '',
  options: orNone([{ id: '', text: '' }]),
  blanks: orNone([{ id: '', key: '' }]),
};
/** Only lists are walked through; the rest is shown as it is. */
const isExamPaperAnswer = (answer: unknown) =>
  (answer as ExamPaperAnswer).answerType !== 'blanks' ||
  hasShape(answer, { blanks: [{ blankId: '', value: '' }] });

const SUBMISSION = {
  id: '',
  attempts: [
    {
      paperQuestionId: '',
      answer: orNone(isExamPaperAnswer),
      referenceAnswers: orNone([{ text: '' }]),
      blankDetails: orNone([{ blankId: '', expectedAnswers: [''] }]),
    },
  ],
};
const NAVIGATION = [{ paperQuestionId: '', paperGroupId: '' }];

export function fetchExamPaperCatalog(
  accessToken: string,
  { keyword, ...query }: ExamPaperCatalogQuery,
  signal?: AbortSignal,
): Promise<ExamPaperCatalogPage> {
  const shape = { items: [{ id: '', title: '' }], meta: META };
  return fetchJson('/exam-papers', {
    accessToken,
    query: { ...query, keyword: keyword || undefined },
    signal,
    shape,
  });
}

export function fetchExamPaperTags(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ExamPaperTag[] }> {
  const shape = { items: [{ id: '', name: '' }] };
  return fetchJson('/exam-papers/tags', { accessToken, signal, shape });
}

export function fetchActiveExamPapers(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ActiveExamPaper[] }> {
  const shape = { items: [{ paper: { id: '', title: '' }, progress: {} }] };
  return fetchJson('/exam-papers/active', { accessToken, signal, shape });
}

export function fetchExamPaperOverview(
  accessToken: string,
  paperId: string,
  signal?: AbortSignal,
): Promise<ExamPaperOverview> {
  const shape = { paper: { id: '', title: '' }, progress: {}, practiceCategorySummaries: [{ key: '' }] };
  return fetchJson(`/exam-papers/${encodeURIComponent(paperId)}/overview`, { accessToken, signal, shape });
}

export function fetchExamPaperPracticeLessons(
  accessToken: string,
  paperId: string,
  query: ExamPaperLessonsQuery,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeLessonsPage> {
  const shape = {
    paper: { title: '' },
    perLessonCount: 0,
    moduleProgress: {},
    lessons: [{ lessonIndex: 0 }],
    meta: META,
  };
  const path = `/exam-papers/${encodeURIComponent(paperId)}/lessons`;
  return fetchJson(path, { accessToken, query, signal, shape });
}

export async function addActiveExamPaper(
  accessToken: string,
  body: { paperId: string; idempotencyKey: string },
): Promise<void> {
  await fetchAnswer('/exam-papers/active', { accessToken, method: 'POST', body });
}

export async function removeActiveExamPaper(
  accessToken: string,
  paperId: string,
  idempotencyKey: string,
): Promise<void> {
  const path = `/exam-papers/active/${encodeURIComponent(paperId)}`;
  await fetchAnswer(path, { accessToken, method: 'DELETE', query: { idempotencyKey } });
}

export function createExamPaperPracticeSession(
  accessToken: string,
  body: ExamPaperPracticeSessionRequest,
): Promise<{ session: ExamPaperPracticeSession }> {
  const shape = { session: SESSION };
  return fetchJson('/exam-papers/sessions', { accessToken, method: 'POST', body, shape });
}

/** The first of the sessions is the one to open. */
export function createExamPaperWrongReviewSessions(
  accessToken: string,
  body: ExamPaperWrongReviewRequest,
): Promise<{ sessions: { session: ExamPaperPracticeSession }[] }> {
  const shape = { sessions: [{ session: SESSION }] };
  return fetchJson('/exam-papers/wrong-review-sessions', { accessToken, method: 'POST', body, shape });
}

/** Without a group: the one at which the session stands. */
export function fetchExamPaperPracticeGroup(
  accessToken: string,
  sessionId: string,
  groupId?: string | null,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeGroupView> {
  const shape = {
    session: SESSION,
    group: {
      id: '',
      material: { media: [{ id: '', playbackUrl: '' }] },
      questions: [QUESTION],
      wrongBook: {},
    },
    groupIndex: 0,
    navigation: NAVIGATION,
    latestSubmission: orNone(SUBMISSION),
    wrongQuestions: [{}],
  };
  return fetchJson(`/exam-papers/sessions/${encodeURIComponent(sessionId)}/group`, {
    accessToken,
    query: { groupId: groupId || undefined },
    signal,
    shape,
  });
}

export function submitExamPaperGroup(
  accessToken: string,
  body: {
    sessionId: string;
    paperGroupId: string;
    clientSubmissionId: string;
    answers: ExamPaperAnswer[];
  },
): Promise<ExamPaperSubmissionResult> {
  const shape = {
    submission: SUBMISSION,
    session: SESSION,
    navigation: NAVIGATION,
    wrongQuestions: [{}],
  };
  return fetchJson('/exam-papers/submissions', { accessToken, method: 'POST', body, shape });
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
  const path = `/exam-papers/sessions/${encodeURIComponent(sessionId)}/skip`;
  return fetchJson(path, { accessToken, method: 'POST', body, shape: { session: SESSION } });
}

export function fetchExamPaperWrongQuestions(
  accessToken: string,
  query: ExamPaperWrongQuestionQuery,
  signal?: AbortSignal,
): Promise<ExamPaperWrongQuestionPage> {
  const shape = { items: [{ paperId: '', paperGroupId: '' }], meta: META, categorySummaries: [{}] };
  return fetchJson('/exam-papers/wrong-questions', { accessToken, query, signal, shape });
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
  if (first.meta.totalPages <= 1) return first;

  const others = await Promise.all(
    Array.from({ length: first.meta.totalPages - 1 }, (_, place) => fetchPage(place + 2)),
  );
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
  const request = { accessToken, method: 'POST', body, shape: WRONG_BOOK } as const;
  return fetchJson('/exam-papers/wrong-groups', request);
}

export function removeExamPaperWrongGroup(
  accessToken: string,
  paperGroupId: string,
  idempotencyKey: string,
): Promise<{ wrongBook: ExamPaperWrongBookState }> {
  const path = `/exam-papers/wrong-groups/${encodeURIComponent(paperGroupId)}`;
  return fetchJson(path, { accessToken, method: 'DELETE', query: { idempotencyKey }, shape: WRONG_BOOK });
}

/** The server keeps such ids: its log tells by them what a write was about, and when it was made. */
export function createExamPaperClientId(kind: string): string {
  return `exam-paper-${kind}-${Date.now()}-${Math.random().toString(36).slice(2)}`;
}
