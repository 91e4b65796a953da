import type {
  ExamPaperCatalogType,
  ExamPaperPracticeCategoryKey,
  QuestionContentCategory,
  QuestionType,
} from '@/contracts';
import type { PagedPage, PagedPageMeta } from '@/session/pagedAnswer';

export type ExamPaperSummary = {
  id: string;
  title: string;
  description: string;
  questionCount: number;
  /** It is in the learner's bank. */
  selected: boolean;
};

export type ExamPaperProgress = {
  completedQuestionCount: number;
  totalQuestionCount: number;
  /** From 0 to 100. */
  progressPercent: number;
};

export type ActiveExamPaper = {
  paper: ExamPaperSummary;
  progress: ExamPaperProgress;
  unresolvedWrongCount: number;
  activeSessionId?: string;
};

/** Tags of the system, such as 真题, have a key. */
export type ExamPaperTag = { id: string; name: string; systemKey?: string };

export type ExamPaperCatalogPage = PagedPage<ExamPaperSummary> & {
  /** The bank has room for one more. */
  canAddMore?: boolean;
  selectionLimit?: number;
};

export type ExamPaperPracticeCategorySummary = {
  key: ExamPaperPracticeCategoryKey;
  label: string;
  category: QuestionContentCategory;
  questionCount: number;
  groupCount: number;
};

export type ExamPaperOverview = {
  paper: ExamPaperSummary;
  groupCount: number;
  canCustomizeGroupSize: boolean;
  progress: ExamPaperProgress;
  unresolvedWrongCount: number;
  practiceCategorySummaries: ExamPaperPracticeCategorySummary[];
};

export type ExamPaperPracticeLesson = {
  /** Counted from 0. */
  lessonIndex: number;
  lessonLabel: string;
  questionCount: number;
  completedQuestionCount: number;
  completed: boolean;
  activeSessionId?: string;
};

export type ExamPaperPracticeLessonsPage = {
  paper: { title: string };
  canCustomizeGroupSize: boolean;
  /** The size that the server applied, perhaps not the one asked for. */
  perLessonCount: number;
  resumeLessonIndex?: number;
  moduleProgress: { completedQuestionCount: number; totalQuestionCount: number };
  lessons: ExamPaperPracticeLesson[];
  meta: PagedPageMeta;
};

export type ExamPaperPracticeSession = {
  id: string;
  /** "completed" ends it. */
  status: string;
  mode: 'normal' | 'wrong_review';
  category?: QuestionContentCategory;
  practiceCategoryLabel?: string;
  currentGroupId: string;
  completedGroupCount: number;
};

export type ExamPaperMediaItem = { id: string; playbackUrl: string; durationMs: number };

export type ExamPaperGroupMaterial = {
  title?: string;
  text?: string;
  translation?: string;
  instructions?: string;
  media: ExamPaperMediaItem[];
};

export type ExamPaperQuestionOption = { id: string; optionKey: string; text: string };

export type ExamPaperQuestionBlank = {
  id: string;
  /** Its place in the template: `{{blank:` and this key and `}}`. */
  key: string;
  /** The number that learners see, counted from 1. */
  ordinal: number;
  placeholder?: string;
  inputWidth?: number;
};

export type ExamPaperQuestion = {
  id: string;
  questionType: QuestionType;
  prompt: string;
  promptTemplate?: string;
  promptTranslation?: string;
  options?: ExamPaperQuestionOption[];
  blanks?: ExamPaperQuestionBlank[];
  minWordCount?: number;
  maxWordCount?: number;
};

export type ExamPaperWrongBookState = {
  included: boolean;
  manuallyAdded: boolean;
  includedQuestionCount: number;
};

export type ExamPaperGroup = {
  id: string;
  material: ExamPaperGroupMaterial;
  questions: ExamPaperQuestion[];
  wrongBook: ExamPaperWrongBookState;
};

export type ExamPaperNavigationItem = {
  paperQuestionId: string;
  paperGroupId: string;
  /** Both counted from 0: the group in the session, the question in the group. */
  groupIndex: number;
  questionIndex: number;
  number: string | number;
  /** The learner may open it. */
  available: boolean;
  /** "correct", "incorrect", "pending" or "ungraded"; anything else is unanswered. */
  status: string;
};

export type ExamPaperAnswer = { paperQuestionId: string } & (
  | { answerType: 'option'; selectedOptionId: string }
  | { answerType: 'blanks'; blanks: { blankId: string; value: string }[] }
  | { answerType: 'text'; text: string }
);

export type ExamPaperReferenceAnswer = { text: string; translation?: string | null };

export type ExamPaperBlankDetail = { blankId: string; accepted: boolean; expectedAnswers: string[] };

export type ExamPaperAttempt = {
  paperQuestionId: string;
  answer?: ExamPaperAnswer;
  gradingStatus: 'pending' | 'processing' | 'completed' | 'failed' | 'unanswered';
  /** Absent: not graded, or graded without a verdict. */
  correctness?: 'correct' | 'incorrect';
  /** Out of 100. */
  score?: number;
  feedback?: string;
  explanation?: string;
  referenceAnswers?: ExamPaperReferenceAnswer[];
  optionDetail?: { selectedOptionId: string; correctOptionId: string };
  blankDetails?: ExamPaperBlankDetail[];
};

export type ExamPaperSubmission = {
  id: string;
  /** "pending" or "processing" while the server grades. */
  gradingStatus: string;
  attempts: ExamPaperAttempt[];
};

type WrongQuestionIds = { paperQuestionId: string }[];

export type ExamPaperPracticeGroupView = {
  session: ExamPaperPracticeSession;
  group: ExamPaperGroup;
  groupIndex: number;
  totalGroupCount: number;
  /** Every question of the session, in order. */
  navigation: ExamPaperNavigationItem[];
  latestSubmission?: ExamPaperSubmission;
  wrongQuestions: WrongQuestionIds;
};

export type ExamPaperSubmissionResult = {
  submission: ExamPaperSubmission;
  session: ExamPaperPracticeSession;
  navigation: ExamPaperNavigationItem[];
  wrongQuestions: WrongQuestionIds;
};

export type ExamPaperWrongQuestion = {
  paperId: string;
  paperGroupId: string;
  category: QuestionContentCategory;
  prompt: string;
  paperTitle: string;
  includedQuestionCount: number;
  manuallyAdded: boolean;
  wrongCount: number;
};

export type ExamPaperWrongCategorySummary = {
  category: QuestionContentCategory;
  /** Groups, in spite of its name. */
  questionCount: number;
};

export type ExamPaperWrongQuestionPage = PagedPage<ExamPaperWrongQuestion> & {
  categorySummaries: ExamPaperWrongCategorySummary[];
};

export type ExamPaperCatalogQuery = {
  keyword?: string;
  catalogType?: ExamPaperCatalogType;
  tagId?: string;
  page: number;
  pageSize: number;
};

/** A category of a paper, and where the paper divides it, one of its parts. */
export type ExamPaperPracticeModule = {
  category: QuestionContentCategory;
  practiceCategoryKey?: ExamPaperPracticeCategoryKey;
};

export type ExamPaperLessonsQuery = ExamPaperPracticeModule & {
  perLessonCount: number;
  page: number;
  pageSize: number;
};

export type ExamPaperWrongSort = 'default' | 'wrong_count_desc';

export type ExamPaperWrongQuestionQuery = {
  paperId?: string;
  category?: QuestionContentCategory;
  /** Left out: the solved ones too. */
  status?: 'unresolved';
  sort?: ExamPaperWrongSort;
  page: number;
  pageSize: number;
};

export type ExamPaperPracticeSessionRequest = ExamPaperPracticeModule & {
  paperId: string;
  mode: 'normal';
  lessonIndex: number;
  perLessonCount: number;
  idempotencyKey: string;
};

export type ExamPaperWrongReviewRequest = {
  kind: 'sequence';
  paperGroupId: string;
  category: QuestionContentCategory;
  sort: ExamPaperWrongSort;
  idempotencyKey: string;
};

/** What is cleared: the answers of a category, or of one lesson. */
export type ExamPaperPracticeReset = ExamPaperPracticeModule & { paperId: string } & (
    | {
        kind: 'category';
        /** Clears only the saved answers of the wrong-question book. */
        wrongOnly?: true;
      }
    | { kind: 'lesson'; lessonIndex: number; perLessonCount: number }
  );

export type ExamPaperPracticeResetRequest = ExamPaperPracticeReset & { idempotencyKey: string };
