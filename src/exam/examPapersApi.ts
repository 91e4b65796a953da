import { isRecord } from '@/contracts';
import { type AnswerShape, identifier, optional, orElse, orEmpty, readShape } from '@/session/answerShape';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPageMeta, pageOf } from '@/session/pagedAnswer';
import type {
  ActiveExamPaper,
  ExamPaperAnswer,
  ExamPaperCatalogPage,
  ExamPaperCatalogQuery,
  ExamPaperGroup,
  ExamPaperLessonsQuery,
  ExamPaperNavigationItem,
  ExamPaperOverview,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeLessonsPage,
  ExamPaperPracticeResetRequest,
  ExamPaperPracticeSession,
  ExamPaperPracticeSessionRequest,
  ExamPaperProgress,
  ExamPaperQuestion,
  ExamPaperSubmission,
  ExamPaperSubmissionResult,
  ExamPaperSummary,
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

/** Some pages show how much the whole list has. */
const META: AnswerShape<PagedPageMeta> = { page: 0, pageSize: orEmpty(0), total: 0, totalPages: 0 };
const PAPER: AnswerShape<ExamPaperSummary> = {
  id: '',
  title: '',
  description: orEmpty(''),
  questionCount: orEmpty(0),
  selected: orEmpty(false),
};
const PROGRESS: AnswerShape<ExamPaperProgress> = {
  completedQuestionCount: orEmpty(0),
  totalQuestionCount: orEmpty(0),
  progressPercent: orEmpty(0),
};
const SESSION: AnswerShape<ExamPaperPracticeSession> = {
  id: '',
  status: orEmpty(''),
  mode: orElse('normal'),
  currentGroupId: '',
  completedGroupCount: orEmpty(0),
};
const WRONG_BOOK: AnswerShape<ExamPaperWrongBookState> = {
  included: true,
  manuallyAdded: orEmpty(false),
  includedQuestionCount: orEmpty(0),
};
const QUESTION: AnswerShape<ExamPaperQuestion> = {
  id: '',
  questionType: '',
  prompt: orEmpty(''),
  options: optional([{ id: '', optionKey: orEmpty(''), text: '' }]),
  blanks: optional([{ id: '', key: '', ordinal: orEmpty(0) }]),
};
const GROUP: AnswerShape<ExamPaperGroup> = {
  id: '',
  material: orEmpty({ media: orEmpty([{ id: '', playbackUrl: '', durationMs: orEmpty(0) }]) }),
  questions: [QUESTION],
  wrongBook: orEmpty({
    included: orEmpty(false),
    manuallyAdded: orEmpty(false),
    includedQuestionCount: orEmpty(0),
  }),
};
const SUBMISSION: AnswerShape<ExamPaperSubmission> = {
  id: '',
  gradingStatus: orEmpty(''),
  attempts: [
    {
      paperQuestionId: '',
      answer: optional(readExamPaperAnswer),
      gradingStatus: orElse('completed'),
      referenceAnswers: optional([{ text: '' }]),
      optionDetail: optional({ selectedOptionId: orEmpty(''), correctOptionId: '' }),
      blankDetails: optional([{ blankId: '', accepted: true, expectedAnswers: orEmpty(['']) }]),
    },
  ],
};
const NAVIGATION: AnswerShape<ExamPaperNavigationItem[]> = [
  {
    paperQuestionId: '',
    paperGroupId: '',
    groupIndex: 0,
    questionIndex: orEmpty(0),
    number: (value) => identifier(value) ?? '',
    available: orElse(true),
    status: orEmpty(''),
  },
];
const WRONG_QUESTIONS: AnswerShape<{ paperQuestionId: string }[]> = [{ paperQuestionId: '' }];

function readExamPaperAnswer(value: unknown): ExamPaperAnswer | undefined {
  const answerType = isRecord(value) ? value.answerType : undefined;
  const paperQuestionId = orEmpty<string>('');
  switch (answerType) {
    case 'option':
      return readShape(value, { paperQuestionId, answerType: orElse(answerType), selectedOptionId: '' });
    case 'blanks':
      return readShape(value, {
        paperQuestionId,
        answerType: orElse(answerType),
        blanks: [{ blankId: '', value: '' }],
      });
    case 'text':
      return readShape(value, { paperQuestionId, answerType: orElse(answerType), text: '' });
    default:
      return undefined;
  }
}

export function fetchExamPaperCatalog(
  accessToken: string,
  { keyword, ...query }: ExamPaperCatalogQuery,
  signal?: AbortSignal,
): Promise<ExamPaperCatalogPage> {
  return fetchJson('/exam-papers', {
    accessToken,
    query: { ...query, keyword: keyword || undefined },
    signal,
    shape: pageOf(PAPER),
  });
}

export function fetchExamPaperTags(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ExamPaperTag[] }> {
  return fetchJson('/exam-papers/tags', { accessToken, signal, shape: { items: [{ id: '', name: '' }] } });
}

export function fetchActiveExamPapers(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ items: ActiveExamPaper[] }> {
  return fetchJson('/exam-papers/active', {
    accessToken,
    signal,
    shape: { items: [{ paper: PAPER, progress: orEmpty(PROGRESS), unresolvedWrongCount: orEmpty(0) }] },
  });
}

export function fetchExamPaperOverview(
  accessToken: string,
  paperId: string,
  signal?: AbortSignal,
): Promise<ExamPaperOverview> {
  return fetchJson(`/exam-papers/${encodeURIComponent(paperId)}/overview`, {
    accessToken,
    signal,
    shape: {
      paper: PAPER,
      groupCount: orEmpty(0),
      canCustomizeGroupSize: orEmpty(false),
      progress: orEmpty(PROGRESS),
      unresolvedWrongCount: orEmpty(0),
      practiceCategorySummaries: [
        { key: '', label: orEmpty(''), category: '', questionCount: orEmpty(0), groupCount: orEmpty(0) },
      ],
    },
  });
}

export async function fetchExamPaperPracticeLessons(
  accessToken: string,
  paperId: string,
  query: ExamPaperLessonsQuery,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeLessonsPage> {
  const page = await fetchJson<ExamPaperPracticeLessonsPage>(
    `/exam-papers/${encodeURIComponent(paperId)}/lessons`,
    {
      accessToken,
      query,
      signal,
      shape: {
        paper: orEmpty({ title: orEmpty('') }),
        canCustomizeGroupSize: orEmpty(false),
        perLessonCount: orElse(query.perLessonCount),
        moduleProgress: orEmpty({ completedQuestionCount: orEmpty(0), totalQuestionCount: orEmpty(0) }),
        lessons: [
          {
            lessonIndex: 0,
            lessonLabel: orEmpty(''),
            questionCount: orEmpty(0),
            completedQuestionCount: orEmpty(0),
            completed: orEmpty(false),
          },
        ],
        meta: META,
      },
    },
  );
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
  return fetchJson('/exam-papers/sessions', {
    accessToken,
    method: 'POST',
    body,
    shape: { session: SESSION },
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
    shape: { sessions: [{ session: SESSION }] },
  });
}

/** Without a group: the one at which the session stands. */
export function fetchExamPaperPracticeGroup(
  accessToken: string,
  sessionId: string,
  groupId?: string | null,
  signal?: AbortSignal,
): Promise<ExamPaperPracticeGroupView> {
  return fetchJson(`/exam-papers/sessions/${encodeURIComponent(sessionId)}/group`, {
    accessToken,
    query: { groupId: groupId || undefined },
    signal,
    shape: {
      session: SESSION,
      group: GROUP,
      groupIndex: 0,
      totalGroupCount: 0,
      navigation: NAVIGATION,
      latestSubmission: optional(SUBMISSION),
      wrongQuestions: orEmpty(WRONG_QUESTIONS),
    },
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
  return fetchJson('/exam-papers/submissions', {
    accessToken,
    method: 'POST',
    body,
    shape: {
      submission: SUBMISSION,
      session: SESSION,
      navigation: NAVIGATION,
      wrongQuestions: orEmpty(WRONG_QUESTIONS),
    },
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
  const path = `/exam-papers/sessions/${encodeURIComponent(sessionId)}/skip`;
  return fetchJson(path, { accessToken, method: 'POST', body, shape: { session: SESSION } });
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
    shape: {
      items: [
        {
          paperId: '',
          paperGroupId: '',
          category: '',
          prompt: '',
          paperTitle: orEmpty(''),
          includedQuestionCount: orEmpty(0),
          manuallyAdded: orEmpty(false),
          wrongCount: orEmpty(0),
        },
      ],
      meta: META,
      categorySummaries: [{ category: '', questionCount: 0 }],
    },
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
  const request = { accessToken, method: 'POST', body, shape: { wrongBook: WRONG_BOOK } } as const;
  return fetchJson('/exam-papers/wrong-groups', request);
}

export function removeExamPaperWrongGroup(
  accessToken: string,
  paperGroupId: string,
  idempotencyKey: string,
): Promise<{ wrongBook: ExamPaperWrongBookState }> {
  const path = `/exam-papers/wrong-groups/${encodeURIComponent(paperGroupId)}`;
  return fetchJson(path, {
    accessToken,
    method: 'DELETE',
    query: { idempotencyKey },
    shape: { wrongBook: WRONG_BOOK },
  });
}

/** The server keeps such ids: its log tells by them what a write was about, and when it was made. */
export function createExamPaperClientId(kind: string): string {
  return `exam-paper-${kind}-${Date.now()}-${Math.random().toString(36).slice(2)}`;
}
