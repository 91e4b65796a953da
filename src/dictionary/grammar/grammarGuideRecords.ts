import * as v from 'valibot';
import {
  identifier,
  listOf,
  listOrEmpty,
  maybe,
  orFalse,
  recordOrEmpty,
  textOrEmpty,
} from '@/session/answers';
import { PagedPageMeta } from '@/session/pagedAnswer';

export type GrammarCategory = v.InferOutput<typeof GrammarCategory>;
export const GrammarCategory = v.picklist(['morphology', 'syntax']);

/** One topic of the guide, as it stands in a list. */
export type GrammarGuidePointEntry = v.InferOutput<typeof GrammarGuidePointEntry>;
export const GrammarGuidePointEntry = v.object({
  id: v.string(),
  /** Its number in the guide. */
  code: textOrEmpty,
  chapter: textOrEmpty,
  title: v.string(),
  isFavorite: orFalse,
  /** When the learner was through with it. */
  learnedAt: maybe(v.string()),
});

export type GrammarGuideExample = v.InferOutput<typeof GrammarGuideExample>;
export const GrammarGuideExample = v.object({
  /** Names the example within its point. */
  sortOrder: v.number(),
  russianText: v.string(),
  chineseText: textOrEmpty,
  analysis: textOrEmpty,
});

export type GrammarGuidePoint = v.InferOutput<typeof GrammarGuidePoint>;
export const GrammarGuidePoint = v.object({
  ...GrammarGuidePointEntry.entries,
  /** One a line, or all on one line with their numbers before them. */
  coreRules: textOrEmpty,
  explanation: textOrEmpty,
  examples: listOrEmpty(GrammarGuideExample),
});

export type GrammarGuideProgress = v.InferOutput<typeof GrammarGuideProgress>;
export const GrammarGuideProgress = v.object({
  learnedPoints: v.number(),
  totalPoints: v.number(),
  completedQuestionCount: v.number(),
  totalQuestionCount: v.number(),
  favoritePoints: v.number(),
});

export type GrammarGuidePointList = v.InferOutput<typeof GrammarGuidePointList>;
export const GrammarGuidePointList = v.object({
  items: listOf(GrammarGuidePointEntry),
  /** All chapters of the guide, whatever the list was asked for. */
  chapters: listOrEmpty(v.object({ categoryType: GrammarCategory, pointCount: v.number() })),
  /** Learners have it, guests don't. */
  progress: maybe(GrammarGuideProgress),
  meta: recordOrEmpty(PagedPageMeta),
});

/** An answer with its mark. */
export type GrammarGuideAnswerResult = v.InferOutput<typeof GrammarGuideAnswerResult>;
export const GrammarGuideAnswerResult = v.object({
  questionId: identifier,
  selectedOptionId: identifier,
  correctOptionId: identifier,
  correct: v.boolean(),
  correctOptionText: textOrEmpty,
  answerExplanation: textOrEmpty,
});

export type GrammarGuideQuizOption = v.InferOutput<typeof GrammarGuideQuizOption>;
export const GrammarGuideQuizOption = v.object({
  optionId: identifier,
  optionKey: textOrEmpty,
  text: v.string(),
});

export type GrammarGuideQuizQuestion = v.InferOutput<typeof GrammarGuideQuizQuestion>;
export const GrammarGuideQuizQuestion = v.object({
  questionId: identifier,
  prompt: v.string(),
  options: listOf(GrammarGuideQuizOption),
  /** The learner's latest answer. */
  previousAttempt: maybe(GrammarGuideAnswerResult),
});

export type GrammarGuideQuiz = v.InferOutput<typeof GrammarGuideQuiz>;
export const GrammarGuideQuiz = v.object({
  point: recordOrEmpty(v.object({ code: textOrEmpty, title: textOrEmpty })),
  questions: listOf(GrammarGuideQuizQuestion),
});
