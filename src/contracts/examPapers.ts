import { isMemberOf } from './isMemberOf';
import { toOneLine } from './toOneLine';

export const QUESTION_CONTENT_CATEGORY_LABELS = {
  grammar: '语法',
  reading: '阅读',
  writing: '写作',
  listening: '听力',
  speaking: '口语',
  translation: '翻译',
  word_formation: '构型填空',
  cloze: '完形填空',
};
export type QuestionContentCategory = keyof typeof QUESTION_CONTENT_CATEGORY_LABELS;
export const QUESTION_CONTENT_CATEGORIES = Object.keys(
  QUESTION_CONTENT_CATEGORY_LABELS,
) as QuestionContentCategory[];
/** The categories whose questions belong to an article. */
export const ARTICLE_QUESTION_CONTENT_CATEGORIES = QUESTION_CONTENT_CATEGORIES.filter(
  (category) => category !== 'grammar' && category !== 'writing',
);

export const EXAM_PAPER_SYSTEM_TAGS = [
  { systemKey: 'real', name: '真题' },
  { systemKey: 'mock', name: '模拟题' },
] as const;
export const EXAM_PAPER_TAG_MAX_COUNT = 10;
export const EXAM_PAPER_TAG_MAX_LENGTH = 20;

export const EXAM_PAPER_CATALOG_TYPE_LABELS = {
  real: '真题',
  mock: '模拟题',
  ...QUESTION_CONTENT_CATEGORY_LABELS,
};
export type ExamPaperCatalogType = keyof typeof EXAM_PAPER_CATALOG_TYPE_LABELS;
export const EXAM_PAPER_CATALOG_TYPES = Object.keys(EXAM_PAPER_CATALOG_TYPE_LABELS) as ExamPaperCatalogType[];

export const LEARNER_EXAM_PAPER_SELECTION_LIMIT = 3;
/** Questions in a lesson. */
export const DEFAULT_EXAM_PAPER_LESSON_SIZE = 20;
export const MIN_EXAM_PAPER_LESSON_SIZE = 5;
export const MAX_EXAM_PAPER_LESSON_SIZE = 100;
/** With no more units than this, practice begins without a choice of lessons. */
export const DIRECT_EXAM_PAPER_PRACTICE_UNIT_LIMIT = 10;

export const EXAM_PAPER_GRADING_QUEUE_NAME = 'exam-paper-grading';
export const EXAM_PAPER_GRADING_PROMPT_VERSION = 'exam-paper-grading-v2';
export const EXAM_PAPER_MISSING_OBJECTIVE_ANSWER_FEEDBACK = '暂无标准答案以及解析';
export const EXAM_PAPER_MISSING_REFERENCE_ANSWER_FEEDBACK = '本题暂无参考答案';

export const EXAM_PAPER_ERROR_CODES = {
  notFound: 'EXAM_PAPER_NOT_FOUND',
  sourceBankNotFound: 'EXAM_PAPER_SOURCE_BANK_NOT_FOUND',
  sourceBankInvalid: 'EXAM_PAPER_SOURCE_BANK_INVALID',
  sourceQuestionInvalid: 'EXAM_PAPER_SOURCE_QUESTION_INVALID',
  sourceGroupMismatch: 'EXAM_PAPER_SOURCE_GROUP_MISMATCH',
  duplicateQuestion: 'EXAM_PAPER_DUPLICATE_QUESTION',
  invalidRange: 'EXAM_PAPER_INVALID_RANGE',
  revisionConflict: 'EXAM_PAPER_REVISION_CONFLICT',
  archived: 'EXAM_PAPER_ARCHIVED',
  notPublished: 'EXAM_PAPER_NOT_PUBLISHED',
  selectionLimit: 'EXAM_PAPER_SELECTION_LIMIT',
  sessionNotFound: 'EXAM_PAPER_SESSION_NOT_FOUND',
  sessionStateInvalid: 'EXAM_PAPER_SESSION_STATE_INVALID',
  answerInvalid: 'EXAM_PAPER_ANSWER_INVALID',
  tagNotFound: 'EXAM_PAPER_TAG_NOT_FOUND',
  tagNameConflict: 'EXAM_PAPER_TAG_NAME_CONFLICT',
  tagDisabled: 'EXAM_PAPER_TAG_DISABLED',
  tagsInvalid: 'EXAM_PAPER_TAGS_INVALID',
  systemTagImmutable: 'EXAM_PAPER_SYSTEM_TAG_IMMUTABLE',
} as const;

export function isArticleQuestionContentCategory(category: string): boolean {
  return isMemberOf(ARTICLE_QUESTION_CONTENT_CATEGORIES, category);
}

/** The given types without repeats, in the catalogue's own order. */
export function normalizeExamPaperCatalogTypes(types: string[] | null | undefined): ExamPaperCatalogType[] {
  const given = types ?? [];
  if (!given.every((type) => isMemberOf(EXAM_PAPER_CATALOG_TYPES, type))) {
    throw new Error('invalid-exam-paper-catalog-types');
  }
  return EXAM_PAPER_CATALOG_TYPES.filter((type) => given.includes(type));
}

/** The place of a system tag in front of all other tags. */
export function examPaperSystemTagRank(systemKey: string | null | undefined): number {
  const rank = EXAM_PAPER_SYSTEM_TAGS.findIndex((tag) => tag.systemKey === systemKey);
  return rank < 0 ? EXAM_PAPER_SYSTEM_TAGS.length : rank;
}

export function normalizeExamPaperTagIds(ids: string[] | null | undefined): string[] {
  const distinctIds = [...new Set((ids ?? []).map((id) => id.trim()).filter(Boolean))];
  if (distinctIds.length > EXAM_PAPER_TAG_MAX_COUNT) throw new Error('invalid-exam-paper-tag-ids');
  return distinctIds;
}

/** Counted in code points. */
export const MAX_EXAM_PAPER_CUSTOM_PRACTICE_CATEGORY_LENGTH = 20;
const DEFAULT_PRACTICE = ':default';
const CUSTOM_PRACTICE = ':custom:';

/** Names the questions of one category in a paper, or those that the paper groups under a name of its own. */
export type ExamPaperPracticeCategoryKey =
  | `${QuestionContentCategory}${typeof DEFAULT_PRACTICE}`
  | `${QuestionContentCategory}${typeof CUSTOM_PRACTICE}${string}`;

export type ExamPaperPracticeCategory = {
  category: QuestionContentCategory;
  customPracticeCategory: string | null;
};

export function normalizeExamPaperCustomPracticeCategory(name: string | null | undefined): string | null {
  const normalized = toOneLine((name ?? '').normalize('NFKC'));
  if ([...normalized].length > MAX_EXAM_PAPER_CUSTOM_PRACTICE_CATEGORY_LENGTH) {
    throw new Error(
      `custom practice category must not exceed ${MAX_EXAM_PAPER_CUSTOM_PRACTICE_CATEGORY_LENGTH} characters`,
    );
  }
  return normalized || null;
}

export function createExamPaperPracticeCategoryKey(
  category: QuestionContentCategory,
  customPracticeCategory?: string | null,
): ExamPaperPracticeCategoryKey {
  const name = normalizeExamPaperCustomPracticeCategory(customPracticeCategory);
  return name === null
    ? `${category}${DEFAULT_PRACTICE}`
    : `${category}${CUSTOM_PRACTICE}${encodeURIComponent(name)}`;
}

export function parseExamPaperPracticeCategoryKey(key: string): ExamPaperPracticeCategory | null {
  if (key.endsWith(DEFAULT_PRACTICE)) {
    const category = key.slice(0, -DEFAULT_PRACTICE.length);
    return isMemberOf(QUESTION_CONTENT_CATEGORIES, category)
      ? { category, customPracticeCategory: null }
      : null;
  }
  const [category, ...encodedName] = key.split(CUSTOM_PRACTICE);
  if (!isMemberOf(QUESTION_CONTENT_CATEGORIES, category)) return null;
  const customPracticeCategory = decodeCustomPracticeCategory(encodedName.join(CUSTOM_PRACTICE));
  return customPracticeCategory === null ? null : { category, customPracticeCategory };
}

function decodeCustomPracticeCategory(encodedName: string): string | null {
  try {
    return normalizeExamPaperCustomPracticeCategory(decodeURIComponent(encodedName));
  } catch {
    // A broken escape, or a name that is too long.
    return null;
  }
}

/** How long an essay is. Learners see this number while they write, and servers judge by it. */
export function countEssayWords(text: string): number {
  return text.split(/\s+/).filter(Boolean).length;
}
