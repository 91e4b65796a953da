/*
 * Holds the words used in reports about faulty content, with their Chinese labels, and decides
 * which error types fit which target. A target leads to one of two kinds, word or question, and
 * the kind to its list of error types. Types are derived from the lists and label tables, so a new
 * value is added there.
 */
import { isMemberOf } from './isMemberOf';

export const CONTENT_CORRECTION_STATUSES = ['pending', 'handled', 'ignored', 'unresolvable'] as const;
/**
 * The Record type makes the compiler demand a label for each status.
 */
export const CONTENT_CORRECTION_STATUS_LABELS: Record<ContentCorrectionStatus, string> = {
  pending: '待处理',
  handled: '已处理',
  ignored: '忽略',
  unresolvable: '无法处理',
};

export const WORD_CONTENT_CORRECTION_ERROR_TYPES = [
  'translation',
  'pronunciation',
  'partOfSpeech',
  'example',
  'stress',
  'inflection',
  'other',
] as const;
/**
 * Shares only 'other' with the list for words.
 */
export const QUESTION_CONTENT_CORRECTION_ERROR_TYPES = [
  'prompt',
  'options',
  'answer',
  'explanation',
  'materialOrAudio',
  'other',
] as const;
/**
 * Kept apart from the full table because the dictionary reports below export it on its own.
 */
const WORD_ERROR_TYPE_LABELS = {
  translation: '翻译错误',
  pronunciation: '读音错误',
  partOfSpeech: '词性错误',
  example: '例句错误',
  stress: '重音标注错误',
  inflection: '变位/变格错误',
  other: '其他错误',
};
/**
 * The label for 'other' comes in with the spread and serves questions too.
 */
export const CONTENT_CORRECTION_ERROR_TYPE_LABELS: Record<ContentCorrectionErrorType, string> = {
  ...WORD_ERROR_TYPE_LABELS,
  prompt: '题干错误',
  options: '选项错误',
  answer: '答案错误',
  explanation: '解析错误',
  materialOrAudio: '材料/音频错误',
};

/**
 * The keys are also the source of ContentCorrectionTargetType.
 */
export const CONTENT_CORRECTION_TARGET_TYPE_LABELS = {
  dictionaryWord: '词典',
  wordCollectionItem: '词书',
  beginnerVillageVocabularyItem: '新手村',
  examPaperGroup: '做题',
};

/** Where a report was sent from. */
export const CONTENT_CORRECTION_ENTRY_MODE_LABELS = {
  dictionaryDetail: '词典详情',
  vocabTraditional: '传统背词',
  vocabFlashcard: '闪卡背词',
  vocabChoice: '选项背词',
  vocabDictation: '听写',
  vocabRadio: '电台',
  questionPractice: '做题',
  writingFullscreen: '写作全屏',
};

export type ContentCorrectionStatus = (typeof CONTENT_CORRECTION_STATUSES)[number];
export type ContentCorrectionErrorType =
  | (typeof WORD_CONTENT_CORRECTION_ERROR_TYPES)[number]
  | (typeof QUESTION_CONTENT_CORRECTION_ERROR_TYPES)[number];
export type ContentCorrectionTargetType = keyof typeof CONTENT_CORRECTION_TARGET_TYPE_LABELS;
export type ContentCorrectionEntryMode = keyof typeof CONTENT_CORRECTION_ENTRY_MODE_LABELS;
export type ContentCorrectionKind = 'word' | 'question';

type TargetOrType = string | { type: string };

/**
 * Only 'examPaperGroup' is a question. Any other text, even an unknown type, counts as a word, so
 * a new kind of question target must be added here.
 */
export function contentCorrectionKindForTarget(target: TargetOrType): ContentCorrectionKind {
  const type = typeof target === 'string' ? target : target.type;
  return type === 'examPaperGroup' ? 'question' : 'word';
}

export function contentCorrectionErrorTypesForTarget(
  target: TargetOrType,
): readonly ContentCorrectionErrorType[] {
  return contentCorrectionKindForTarget(target) === 'question'
    ? QUESTION_CONTENT_CORRECTION_ERROR_TYPES
    : WORD_CONTENT_CORRECTION_ERROR_TYPES;
}

/**
 * Depends on the target: 'stress' fits a dictionary word but not an exam paper group, while
 * 'other' fits both.
 */
export function isContentCorrectionErrorTypeForTarget(target: TargetOrType, errorType: unknown): boolean {
  return isMemberOf(contentCorrectionErrorTypesForTarget(target), errorType);
}

/** Reports about dictionary words alone, as the server first kept them. */
export const DICTIONARY_CORRECTION_STATUSES = CONTENT_CORRECTION_STATUSES;
export const DICTIONARY_CORRECTION_STATUS_LABELS = CONTENT_CORRECTION_STATUS_LABELS;
export const DICTIONARY_CORRECTION_ERROR_TYPES = WORD_CONTENT_CORRECTION_ERROR_TYPES;
export const DICTIONARY_CORRECTION_ERROR_TYPE_LABELS = WORD_ERROR_TYPE_LABELS;
