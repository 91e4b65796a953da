import * as v from 'valibot';
import { listOf, maybe } from '@/session/answers';

export type TranslationLanguage = v.InferOutput<typeof TranslationLanguage>;
export const TranslationLanguage = v.object({
  code: v.string(),
  name: v.string(),
  type: v.fallback(v.picklist(['source', 'target', 'both']), 'both'),
  enabled: v.fallback(v.boolean(), true),
});

export type TranslationLanguageList = v.InferOutput<typeof TranslationLanguageList>;
export const TranslationLanguageList = v.object({
  languages: listOf(TranslationLanguage),
  defaultSourceLanguage: v.string(),
  defaultTargetLanguage: v.string(),
});

/** How much a learner may still have translated today. */
export type TranslationQuota = v.InferOutput<typeof TranslationQuota>;
export const TranslationQuota = v.object({
  remainingCharacterCount: maybe(v.number()),
  perRequestCharacterLimit: maybe(v.number()),
});

export type TranslateTextRequest = {
  sourceLanguage: string;
  targetLanguage: string;
  text: string;
  idempotencyKey: string;
};

export type TranslateImageRequest = Omit<TranslateTextRequest, 'text'> & { imageMimeType?: string };

export type TranslateTextResponse = v.InferOutput<typeof TranslateTextResponse>;
export const TranslateTextResponse = v.object({
  inputMode: v.literal('text'),
  translatedText: v.string(),
  quota: maybe(TranslationQuota),
});

export type TranslateImageResponse = v.InferOutput<typeof TranslateImageResponse>;
export const TranslateImageResponse = v.object({
  inputMode: v.literal('image'),
  recognizedText: v.string(),
  translatedText: v.string(),
  /** The one that the picture's text is in. */
  sourceLanguage: maybe(v.string()),
  quota: maybe(TranslationQuota),
});

export type RecognizeImageTextResponse = v.InferOutput<typeof RecognizeImageTextResponse>;
export const RecognizeImageTextResponse = v.object({
  inputMode: v.literal('image'),
  recognizedText: v.string(),
  /** A translation is no answer to the question what a picture says. */
  translatedText: v.nullish(v.never()),
  sourceLanguage: maybe(v.string()),
  quota: maybe(TranslationQuota),
});

export type TranslationResult = v.InferOutput<typeof TranslationResult>;
export const TranslationResult = v.union([
  TranslateTextResponse,
  TranslateImageResponse,
  RecognizeImageTextResponse,
]);

/** "completed" and "failed" are its last states. */
export type TranslationJob = v.InferOutput<typeof TranslationJob>;
export const TranslationJob = v.object({
  jobId: maybe(v.string()),
  status: maybe(v.string()),
  result: maybe(TranslationResult),
  errorCode: maybe(v.string()),
  errorMessage: maybe(v.string()),
});
