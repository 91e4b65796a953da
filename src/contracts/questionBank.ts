import type { QuestionContentCategory } from './examPapers';
import { isMemberOf } from './isMemberOf';

const OBJECTIVE_QUESTION_TYPES = ['choice', 'fill_blank', 'listening_choice'];
const SUBJECTIVE_QUESTION_TYPES = ['translation', 'writing', 'speaking'];
export const QUESTION_TYPES = [
  'choice',
  'fill_blank',
  'translation',
  'listening_choice',
  'writing',
  'speaking',
] as const;
export type QuestionType = (typeof QUESTION_TYPES)[number];

export const QUESTION_BANK_IMPORT_QUEUE_NAME = 'question-bank-import';
export const QUESTION_LIBRARY_KEY = 'question-library-0715';
/** The workbook template that can be imported. */
export const QUESTION_LIBRARY_IMPORT_TEMPLATE_PROFILE = 'question-library-0727-v1';

export const QUESTION_BANK_ERROR_CODES = {
  bankNotFound: 'QUESTION_BANK_NOT_FOUND',
  versionNotFound: 'QUESTION_BANK_VERSION_NOT_FOUND',
  versionImmutable: 'QUESTION_BANK_VERSION_IMMUTABLE',
  invalidAnswer: 'QUESTION_INVALID_ANSWER',
  importBlocked: 'QUESTION_BANK_IMPORT_BLOCKED',
  importNotReady: 'QUESTION_BANK_IMPORT_NOT_READY',
  unsupportedTemplate: 'QUESTION_LIBRARY_UNSUPPORTED_TEMPLATE',
  duplicateSourceId: 'QUESTION_LIBRARY_DUPLICATE_SOURCE_ID',
  importBusy: 'QUESTION_LIBRARY_IMPORT_BUSY',
  sourceIdentityImmutable: 'QUESTION_LIBRARY_SOURCE_IDENTITY_IMMUTABLE',
  mediaOwnershipInvalid: 'QUESTION_BANK_MEDIA_OWNERSHIP_INVALID',
} as const;

/** The sheets of the workbook: a category's questions, or its articles and the questions on them. */
export const QUESTION_LIBRARY_SHEET_KEYS = {
  语法: 'grammar',
  '阅读（文章）': 'reading_article',
  '阅读（题目）': 'reading_question',
  写作: 'writing',
  '听力（原文）': 'listening_article',
  '听力（习题）': 'listening_question',
  '口语（题干+文章）': 'speaking_article',
  '口语（习题）': 'speaking_question',
  '翻译（文章）': 'translation_article',
  '翻译（题目）': 'translation_question',
  '构型填空（文章）': 'word_formation_article',
  '构型填空（题目）': 'word_formation_question',
  '完形填空（文章）': 'cloze_article',
  '完形填空（题目）': 'cloze_question',
} as const satisfies Record<
  string,
  QuestionContentCategory | `${QuestionContentCategory}_${'article' | 'question'}`
>;
export type QuestionLibrarySheetKey =
  (typeof QUESTION_LIBRARY_SHEET_KEYS)[keyof typeof QUESTION_LIBRARY_SHEET_KEYS];

const SHEET_KEYS = Object.values(QUESTION_LIBRARY_SHEET_KEYS);
export const QUESTION_LIBRARY_ARTICLE_QUESTION_SHEET_KEYS = SHEET_KEYS.filter((key) =>
  key.endsWith('_question'),
);

export function questionContentCategoryForSheetKey(sheetKey: string): QuestionContentCategory | undefined {
  if (!isMemberOf(SHEET_KEYS, sheetKey)) return undefined;
  return sheetKey.replace(/_(?:article|question)$/, '') as QuestionContentCategory;
}

export function isObjectiveQuestionType(type: string): boolean {
  return OBJECTIVE_QUESTION_TYPES.includes(type);
}

export function isSubjectiveQuestionType(type: string): boolean {
  return SUBJECTIVE_QUESTION_TYPES.includes(type);
}

/** Spreadsheets hand out the number 7 as "7", "7.0" or "007". */
export function normalizeQuestionLibraryNumericId(cell: unknown): string {
  const id = /^0*([1-9][0-9]*)(?:\.0+)?$/.exec(String(cell ?? '').trim())?.[1];
  if (id === undefined) throw new Error('QUESTION_LIBRARY_INVALID_SOURCE_ID');
  return id;
}

/** A question on an article is numbered within that article. */
export function createQuestionLibrarySourceId({
  sheetKey,
  sourceRecordId,
  sourceArticleId,
}: {
  sheetKey: QuestionLibrarySheetKey;
  sourceRecordId: unknown;
  sourceArticleId?: unknown;
}): string {
  const recordId = normalizeQuestionLibraryNumericId(sourceRecordId);
  return isMemberOf(QUESTION_LIBRARY_ARTICLE_QUESTION_SHEET_KEYS, sheetKey)
    ? `${sheetKey}:${normalizeQuestionLibraryNumericId(sourceArticleId)}:${recordId}`
    : `${sheetKey}:${recordId}`;
}

export function createQuestionLibraryListeningSourceId(articleId: unknown): string {
  return `listening_article:${normalizeQuestionLibraryNumericId(articleId)}`;
}
