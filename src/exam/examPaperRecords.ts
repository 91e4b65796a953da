/*
 * Describes the exam paper data in two ways: valibot schemas for what the server answers, plain
 * types for what the app asks. A schema and the type inferred from it share one name, so a single
 * import serves as both. The API functions hand the schemas to the client, and `v.object` keeps
 * only the fields listed, so a new field has to be added here before the app can see it. Small
 * schemas are built into larger ones and run at load time, so a schema must stand above those that
 * use it.
 */
import * as v from 'valibot';
import type {
  ExamPaperCatalogType,
  ExamPaperPracticeCategoryKey,
  QuestionContentCategory,
} from '@/contracts';
import {
  identifier,
  listOf,
  listOrEmpty,
  maybe,
  numberOrZero,
  orFalse,
  recordOrEmpty,
  textOrEmpty,
} from '@/session/answers';
import { PagedPageMeta, pageOf } from '@/session/pagedAnswer';

/**
 * Tests only that the value is a string. `v.custom` takes the union type on trust, so code that
 * branches on a category or its key needs a way out for values outside the union.
 */
const isText = (value: unknown) => typeof value === 'string';
/** A newer server may know others. */
const category = v.custom<QuestionContentCategory>(isText);

export type ExamPaperSummary = v.InferOutput<typeof ExamPaperSummary>;
/**
 * The id and the title have no substitute: a paper without either does not match, wherever the
 * summary is nested.
 */
export const ExamPaperSummary = v.object({
  id: v.string(),
  title: v.string(),
  description: textOrEmpty,
  questionCount: numberOrZero,
  /** It is in the learner's bank. */
  selected: orFalse,
});

export type ExamPaperProgress = v.InferOutput<typeof ExamPaperProgress>;
/**
 * The percentage is taken as it comes and not worked out from the two counts, so they need not
 * agree to the last digit.
 */
export const ExamPaperProgress = v.object({
  completedQuestionCount: numberOrZero,
  totalQuestionCount: numberOrZero,
  /** From 0 to 100. */
  progressPercent: numberOrZero,
});

export type ActiveExamPaper = v.InferOutput<typeof ActiveExamPaper>;
export const ActiveExamPaper = v.object({
  paper: ExamPaperSummary,
  progress: recordOrEmpty(ExamPaperProgress),
  unresolvedWrongCount: numberOrZero,
  activeSessionId: maybe(v.string()),
});

/** Tags of the system, such as 真题, have a key. */
export type ExamPaperTag = v.InferOutput<typeof ExamPaperTag>;
/**
 * The catalogue filters drop each tag that has a `systemKey`. Without this field `v.object` would
 * strip the key, and the system's tags would turn up beside the types that say the same.
 */
export const ExamPaperTag = v.object({ id: v.string(), name: v.string(), systemKey: maybe(v.string()) });

export type ExamPaperCatalogPage = v.InferOutput<typeof ExamPaperCatalogPage>;
/**
 * Spreading `entries` keeps the page flat: the two fields stand next to those of `pageOf`, not in
 * an object of their own.
 */
export const ExamPaperCatalogPage = v.object({
  ...pageOf(ExamPaperSummary).entries,
  /** The bank has room for one more. */
  canAddMore: maybe(v.boolean()),
  selectionLimit: maybe(v.number()),
});

export type ExamPaperPracticeCategorySummary = v.InferOutput<typeof ExamPaperPracticeCategorySummary>;
export const ExamPaperPracticeCategorySummary = v.object({
  key: v.custom<ExamPaperPracticeCategoryKey>(isText),
  label: textOrEmpty,
  category,
  questionCount: numberOrZero,
  groupCount: numberOrZero,
});

export type ExamPaperOverview = v.InferOutput<typeof ExamPaperOverview>;
export const ExamPaperOverview = v.object({
  paper: ExamPaperSummary,
  groupCount: numberOrZero,
  canCustomizeGroupSize: orFalse,
  progress: recordOrEmpty(ExamPaperProgress),
  unresolvedWrongCount: numberOrZero,
  practiceCategorySummaries: listOf(ExamPaperPracticeCategorySummary),
});

export type ExamPaperPracticeLesson = v.InferOutput<typeof ExamPaperPracticeLesson>;
/**
 * `lessonIndex` has no default, since 0 is a real lesson. An empty label is filled in from it by
 * `fetchExamPaperPracticeLessons`.
 */
export const ExamPaperPracticeLesson = v.object({
  /** Counted from 0. */
  lessonIndex: v.number(),
  lessonLabel: textOrEmpty,
  questionCount: numberOrZero,
  completedQuestionCount: numberOrZero,
  completed: orFalse,
  activeSessionId: maybe(v.string()),
});

/** Some pages show how much the whole list has. */
const meta = v.object({
  ...PagedPageMeta.entries,
  page: v.number(),
  total: v.number(),
  totalPages: v.number(),
});

export type ExamPaperPracticeLessonsPage = v.InferOutput<typeof ExamPaperPracticeLessonsPage>;
/**
 * `perLessonCount` is required here, but `fetchExamPaperPracticeLessons` swaps that entry for one
 * that falls back on the size asked for. The lessons query reads `meta` to go on: page 2 of 3
 * leads to page 3, and page 3 of 3 ends the list.
 */
export const ExamPaperPracticeLessonsPage = v.object({
  paper: recordOrEmpty(v.object({ title: textOrEmpty })),
  canCustomizeGroupSize: orFalse,
  /** The size that the server applied, perhaps not the one asked for. */
  perLessonCount: v.number(),
  resumeLessonIndex: maybe(v.number()),
  moduleProgress: recordOrEmpty(
    v.object({ completedQuestionCount: numberOrZero, totalQuestionCount: numberOrZero }),
  ),
  lessons: listOf(ExamPaperPracticeLesson),
  meta,
});

export type ExamPaperPracticeSession = v.InferOutput<typeof ExamPaperPracticeSession>;
/**
 * A mode outside the two reads as "normal", and the mode is part of the key under which unsent
 * answers are kept. The status is free text, so an unknown one passes unchanged.
 */
export const ExamPaperPracticeSession = v.object({
  id: v.string(),
  /** "completed" ends it. */
  status: textOrEmpty,
  mode: v.fallback(v.picklist(['normal', 'wrong_review']), 'normal'),
  category: maybe(category),
  practiceCategoryLabel: maybe(v.string()),
  /** Empty where the session has ended and stands at none. */
  currentGroupId: textOrEmpty,
  completedGroupCount: numberOrZero,
});

export type ExamPaperMediaItem = v.InferOutput<typeof ExamPaperMediaItem>;
export const ExamPaperMediaItem = v.object({
  id: v.string(),
  playbackUrl: v.string(),
  durationMs: numberOrZero,
});

export type ExamPaperGroupMaterial = v.InferOutput<typeof ExamPaperGroupMaterial>;
/**
 * No part is certain to be there: a group may have a text without media, media without a text, or
 * neither.
 */
export const ExamPaperGroupMaterial = v.object({
  title: maybe(v.string()),
  text: maybe(v.string()),
  translation: maybe(v.string()),
  instructions: maybe(v.string()),
  media: listOrEmpty(ExamPaperMediaItem),
});

export type ExamPaperQuestionOption = v.InferOutput<typeof ExamPaperQuestionOption>;
export const ExamPaperQuestionOption = v.object({ id: v.string(), optionKey: textOrEmpty, text: v.string() });

export type ExamPaperQuestionBlank = v.InferOutput<typeof ExamPaperQuestionBlank>;
/**
 * Three names for one blank, not to be mixed: answers and their details refer to it by `id`, the
 * template by `key`, and the learner sees `ordinal`. A blank with the key `b2` stands in the
 * template as `{{blank:b2}}`.
 */
export const ExamPaperQuestionBlank = v.object({
  id: v.string(),
  /** Its place in the template: `{{blank:` and this key and `}}`. */
  key: v.string(),
  /** The number that learners see, counted from 1. */
  ordinal: numberOrZero,
  placeholder: maybe(v.string()),
  inputWidth: maybe(v.number()),
});

export type ExamPaperQuestion = v.InferOutput<typeof ExamPaperQuestion>;
/**
 * The schema does not tie the fields to `questionType`: a question with neither options nor blanks
 * still matches, so check for them before use. Nor are the two word counts compared with each
 * other.
 */
export const ExamPaperQuestion = v.object({
  id: v.string(),
  /** One of `QUESTION_TYPES`, or another that a newer server knows. */
  questionType: v.string(),
  prompt: textOrEmpty,
  promptTemplate: maybe(v.string()),
  promptTranslation: maybe(v.string()),
  options: maybe(listOf(ExamPaperQuestionOption)),
  blanks: maybe(listOf(ExamPaperQuestionBlank)),
  minWordCount: maybe(v.number()),
  maxWordCount: maybe(v.number()),
});

export type ExamPaperWrongBookState = v.InferOutput<typeof ExamPaperWrongBookState>;
/**
 * `included` must be a real boolean here, because saving or removing a group answers with this
 * state and has nothing else to tell.
 */
export const ExamPaperWrongBookState = v.object({
  included: v.boolean(),
  manuallyAdded: orFalse,
  includedQuestionCount: numberOrZero,
});

export type ExamPaperGroup = v.InferOutput<typeof ExamPaperGroup>;
/**
 * The order in `wrongBook` matters: the later `included: orFalse` replaces the strict boolean from
 * the spread. The other way round, the strict one would win.
 */
export const ExamPaperGroup = v.object({
  id: v.string(),
  material: recordOrEmpty(ExamPaperGroupMaterial),
  questions: listOf(ExamPaperQuestion),
  wrongBook: recordOrEmpty(v.object({ ...ExamPaperWrongBookState.entries, included: orFalse })),
});

export type ExamPaperNavigationItem = v.InferOutput<typeof ExamPaperNavigationItem>;
/**
 * An item without `available` counts as open, and one without a usable `number` gets an empty text
 * instead of failing the whole list. `groupIndex` 0 with `questionIndex` 2 is the third question
 * of the first group.
 */
export const ExamPaperNavigationItem = v.object({
  paperQuestionId: v.string(),
  paperGroupId: v.string(),
  /** Both counted from 0: the group in the session, the question in the group. */
  groupIndex: v.number(),
  questionIndex: numberOrZero,
  number: v.fallback(identifier, ''),
  /** The learner may open it. */
  available: v.fallback(v.boolean(), true),
  /** "correct", "incorrect", "pending" or "ungraded"; anything else is unanswered. */
  status: textOrEmpty,
});

export type ExamPaperAnswer = v.InferOutput<typeof ExamPaperAnswer>;
/**
 * `answerType` decides which shape is checked, and narrows the type in the same way. The shapes
 * serve both directions: they are sent with a submission and come back in its attempts.
 */
export const ExamPaperAnswer = v.variant('answerType', [
  v.object({ paperQuestionId: textOrEmpty, answerType: v.literal('option'), selectedOptionId: v.string() }),
  v.object({
    paperQuestionId: textOrEmpty,
    answerType: v.literal('blanks'),
    blanks: listOf(v.object({ blankId: v.string(), value: v.string() })),
  }),
  v.object({ paperQuestionId: textOrEmpty, answerType: v.literal('text'), text: v.string() }),
]);

export type ExamPaperReferenceAnswer = v.InferOutput<typeof ExamPaperReferenceAnswer>;
export const ExamPaperReferenceAnswer = v.object({ text: v.string(), translation: maybe(v.string()) });

export type ExamPaperBlankDetail = v.InferOutput<typeof ExamPaperBlankDetail>;
export const ExamPaperBlankDetail = v.object({
  blankId: v.string(),
  accepted: v.boolean(),
  expectedAnswers: listOrEmpty(v.string()),
});

export type ExamPaperAttempt = v.InferOutput<typeof ExamPaperAttempt>;
/**
 * An unknown or absent grading status reads as "completed", so that status alone does not promise
 * a verdict: look at `correctness` and `score` as well.
 */
export const ExamPaperAttempt = v.object({
  paperQuestionId: v.string(),
  answer: maybe(ExamPaperAnswer),
  gradingStatus: v.fallback(
    v.picklist(['pending', 'processing', 'completed', 'failed', 'unanswered']),
    'completed',
  ),
  /** Absent: not graded, or graded without a verdict. */
  correctness: maybe(v.picklist(['correct', 'incorrect'])),
  /** Out of 100. */
  score: maybe(v.number()),
  feedback: maybe(v.string()),
  explanation: maybe(v.string()),
  referenceAnswers: maybe(listOf(ExamPaperReferenceAnswer)),
  optionDetail: maybe(v.object({ selectedOptionId: textOrEmpty, correctOptionId: v.string() })),
  blankDetails: maybe(listOf(ExamPaperBlankDetail)),
});

export type ExamPaperSubmission = v.InferOutput<typeof ExamPaperSubmission>;
/**
 * The status of the whole submission is apart from that of each attempt, and unlike theirs it is
 * free text.
 */
export const ExamPaperSubmission = v.object({
  id: v.string(),
  /** "pending" or "processing" while the server grades. */
  gradingStatus: textOrEmpty,
  attempts: listOf(ExamPaperAttempt),
});

/**
 * Only the ids are kept of each entry. An answer without the list is accepted too.
 */
const wrongQuestions = listOrEmpty(v.object({ paperQuestionId: v.string() }));

export type ExamPaperPracticeGroupView = v.InferOutput<typeof ExamPaperPracticeGroupView>;
/**
 * `buildPracticeGroupQuery` reads this again every 1.5 seconds for as long as `isBeingGraded`
 * holds for it. A group that was never submitted has no `latestSubmission`.
 */
export const ExamPaperPracticeGroupView = v.object({
  session: ExamPaperPracticeSession,
  group: ExamPaperGroup,
  groupIndex: v.number(),
  totalGroupCount: v.number(),
  /** Every question of the session, in order. */
  navigation: listOf(ExamPaperNavigationItem),
  latestSubmission: maybe(ExamPaperSubmission),
  wrongQuestions,
});

export type ExamPaperSubmissionResult = v.InferOutput<typeof ExamPaperSubmissionResult>;
/**
 * Unlike the group view, it always has a submission and never the group itself, so the questions
 * on show have to come from the view read before.
 */
export const ExamPaperSubmissionResult = v.object({
  submission: ExamPaperSubmission,
  session: ExamPaperPracticeSession,
  navigation: listOf(ExamPaperNavigationItem),
  wrongQuestions,
});

export type ExamPaperWrongQuestion = v.InferOutput<typeof ExamPaperWrongQuestion>;
/**
 * An entry stands for a group, not a single question: reviews and removals name it by
 * `paperGroupId`.
 */
export const ExamPaperWrongQuestion = v.object({
  paperId: v.string(),
  paperGroupId: v.string(),
  category,
  prompt: v.string(),
  paperTitle: textOrEmpty,
  includedQuestionCount: numberOrZero,
  manuallyAdded: orFalse,
  wrongCount: numberOrZero,
});

export type ExamPaperWrongCategorySummary = v.InferOutput<typeof ExamPaperWrongCategorySummary>;
export const ExamPaperWrongCategorySummary = v.object({
  category,
  /** Groups, in spite of its name. */
  questionCount: v.number(),
});

export type ExamPaperWrongQuestionPage = v.InferOutput<typeof ExamPaperWrongQuestionPage>;
/**
 * `meta` and `categorySummaries` matter even without the items: the summary query asks for a
 * single item and is after these.
 */
export const ExamPaperWrongQuestionPage = v.object({
  items: listOf(ExamPaperWrongQuestion),
  meta,
  categorySummaries: listOf(ExamPaperWrongCategorySummary),
});

/**
 * All fields but `page` go into the cache key, so a changed filter starts a list of its own while
 * the pages of one list stay together.
 */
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
  /**
   * Where it is set, it takes the place of `category` in the cache key of the lessons.
   */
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

/**
 * A lesson is told by its index and its size together: the same index with another
 * `perLessonCount` is another lesson. Kept answers store these fields, and `forgetLessonAnswers`
 * compares them by name with those of a reset, so a field renamed here must be renamed there too.
 */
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
        /**
         * The kind itself is not compared when kept answers are forgotten. What is left, the paper
         * and the category, fits every lesson of that category, while a reset of a lesson must
         * also agree in index and size.
         */
        kind: 'category';
        /** Clears only the saved answers of the wrong-question book. */
        wrongOnly?: true;
      }
    | { kind: 'lesson'; lessonIndex: number; perLessonCount: number }
  );

/**
 * Give `forgetLessonAnswers` the reset without this key: it compares every field but `kind`, and
 * as no kept lesson has an `idempotencyKey`, nothing would be forgotten.
 */
export type ExamPaperPracticeResetRequest = ExamPaperPracticeReset & { idempotencyKey: string };
