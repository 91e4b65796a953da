import * as v from 'valibot';
import { listOf, listOrEmpty, maybe, orFalse, textOrEmpty } from '@/session/answers';

export type PhotoQuestionType = v.InferOutput<typeof PhotoQuestionType>;
export const PhotoQuestionType = v.picklist([
  'translation',
  'fill_blank',
  'multiple_choice',
  'reading_comprehension',
  'correction',
  'short_answer',
  'composition',
  'matching',
  'ordering',
  'mixed',
  'unknown',
]);

export type PhotoQuestionAnswerItem = v.InferOutput<typeof PhotoQuestionAnswerItem>;
export const PhotoQuestionAnswerItem = v.object({
  label: maybe(v.string()),
  answer: textOrEmpty,
  /** What would be right too. */
  acceptedAlternatives: maybe(listOf(v.string())),
  explanation: maybe(v.string()),
  evidence: maybe(v.string()),
});

export type PhotoQuestionOptionAnalysis = v.InferOutput<typeof PhotoQuestionOptionAnalysis>;
export const PhotoQuestionOptionAnalysis = v.object({
  optionKey: textOrEmpty,
  optionText: maybe(v.string()),
  selected: orFalse,
  explanation: maybe(v.string()),
  evidence: maybe(v.string()),
});

/** Whoever solves a question may write a list or a record where a text belongs, which no page can draw. */
export type PhotoQuestionResult = v.InferOutput<typeof PhotoQuestionResult>;
export const PhotoQuestionResult = v.object({
  questionType: v.fallback(PhotoQuestionType, 'unknown'),
  answerSummary: textOrEmpty,
  answerItems: listOrEmpty(PhotoQuestionAnswerItem),
  optionAnalyses: listOrEmpty(PhotoQuestionOptionAnalysis),
  /** The steps to the answer. */
  reasoningSummary: listOrEmpty(v.string()),
  languageNotes: listOrEmpty(v.string()),
  /** Why the answer should be checked. */
  uncertaintyReason: maybe(v.string()),
  /** From 0 to 1. */
  confidence: maybe(v.number()),
  recognizedText: textOrEmpty,
});

/** "completed" and "failed" are its last states. */
export type PhotoQuestionTask = v.InferOutput<typeof PhotoQuestionTask>;
export const PhotoQuestionTask = v.object({
  jobId: v.string(),
  status: textOrEmpty,
  inputType: v.fallback(v.picklist(['image', 'text']), 'image'),
  imageMimeType: maybe(v.string()),
  recognizedText: maybe(v.string()),
  createdAt: textOrEmpty,
  completedAt: maybe(v.string()),
  errorCode: maybe(v.string()),
  errorMessage: maybe(v.string()),
  result: maybe(PhotoQuestionResult),
});

export type PhotoQuestionTextRequest = { text: string; idempotencyKey: string };

export type PhotoQuestionImageRequest = { idempotencyKey: string; imageMimeType?: string };
