import type { VocabReviewContext } from '@/dictionary';
import { findCurrentStudyItemIndex, findInitialStudyItemIndex } from '../../studyItems';
import type { VocabChoiceOption, VocabChoiceQuestion, VocabChoiceQuestionSet } from '../../vocabRecords';

export const CHOICE_STUDY_MODES = ['russian-to-chinese', 'chinese-to-russian'] as const;
/** The direction in which a word is asked for. */
export type ChoiceStudyMode = (typeof CHOICE_STUDY_MODES)[number];

export const CHOICE_STUDY_MODE_META = {
  'russian-to-chinese': { label: '俄文选中文', questionType: 'meaning' },
  'chinese-to-russian': { label: '中文选俄文', questionType: 'word' },
} as const;

export type ChoiceStudyState =
  | { kind: 'empty' }
  | { kind: 'completed'; total: number }
  | {
      kind: 'active';
      currentIndex: number;
      currentPosition: number;
      total: number;
      question: VocabChoiceQuestion;
    };

/**
 * How far the answer to the question on screen is: not chosen, on its way, marked by the server; "SELECTED" when
 * it didn't arrive, and the learner may choose again.
 */
export type ChoicePageState = 'INIT' | 'SUBMITTING' | 'SUBMITTED' | 'SELECTED';
export type ChoiceOptionFeedback = 'neutral' | 'correct' | 'incorrect';

/**
 * The questions of one direction, with their options from A to D. Where all words are learned, none counts as
 * learned: the learner goes through the lesson once more.
 */
export function buildServerScopedChoiceStudy(
  questionSet: VocabChoiceQuestionSet | undefined,
  mode: ChoiceStudyMode,
): { questions: VocabChoiceQuestion[] } {
  const { questionType } = CHOICE_STUDY_MODE_META[mode];
  const questions = (questionSet?.questions ?? [])
    .filter((question) => question.questionType === questionType)
    .map((question) => ({ ...question, options: [...question.options].sort(compareChoiceOptionsByKey) }));
  if (!questions.every(({ word }) => word.learned)) return { questions };
  return {
    questions: questions.map((question) => ({ ...question, word: { ...question.word, learned: false } })),
  };
}

/** Questions that the learner has left with an answer are not asked again in this round. */
export function countAnsweredAsLearned(
  questions: VocabChoiceQuestion[],
  answeredIds: string[],
): VocabChoiceQuestion[] {
  return questions.map((question) =>
    answeredIds.includes(question.questionId)
      ? { ...question, word: { ...question.word, learned: true } }
      : question,
  );
}

function compareChoiceOptionsByKey(a: VocabChoiceOption, b: VocabChoiceOption): number {
  return 'ABCD'.indexOf(a.key) - 'ABCD'.indexOf(b.key);
}

/** The first question about a word that is not learned, else the last one. */
export function findInitialChoiceQuestionIndex(questions: VocabChoiceQuestion[]): number {
  return findInitialStudyItemIndex(questions, ({ word }) => word.learned);
}

/**
 * The question to show: the one at `index` or, where its word is learned, the next one to learn, round the end
 * of the list. `allowLearned` is for a question that the learner has picked.
 */
export function getChoiceStudyState(
  questions: VocabChoiceQuestion[],
  index: number,
  allowLearned = false,
): ChoiceStudyState {
  const total = questions.length;
  if (total === 0) return { kind: 'empty' };
  if (index >= total) return { kind: 'completed', total };

  const currentIndex = allowLearned
    ? Math.max(0, index)
    : findCurrentStudyItemIndex(questions, index, ({ word }) => word.learned);
  const question = questions[currentIndex];
  if (!question) return { kind: 'completed', total };
  return { kind: 'active', currentIndex, currentPosition: currentIndex + 1, total, question };
}

export function getNextChoiceQuestionIndex(questions: VocabChoiceQuestion[], index: number): number {
  return Math.min(index + 1, questions.length);
}

export function getChoiceOptionFeedback(
  optionKey: string,
  pageState: ChoicePageState,
  correctOptionKey: string | undefined,
): ChoiceOptionFeedback {
  if (pageState !== 'SUBMITTED' || !correctOptionKey) return 'neutral';
  return optionKey === correctOptionKey ? 'correct' : 'incorrect';
}

/** The key of an answer, right or wrong. */
export function createChoiceIdempotencyKey(collectionItemId: string, suffix?: string): string {
  return joinKey('choice-correct', collectionItemId, suffix);
}

export type ChoiceAnswer = {
  question: VocabChoiceQuestion;
  selectedOptionKey: string;
  correctOptionKey: string | undefined;
  /** The key under which the answer itself was sent: a repeated answer repeats its consequences. */
  answerIdempotencyKey: string;
};

export type WrongChoiceVocabSavePayload = {
  wordStableKey: string;
  idempotencyKey: string;
  reviewContext: VocabReviewContext;
};

/** What puts a word that was answered wrongly into the learner's vocabulary book; null for a right answer. */
export function getWrongChoiceVocabSavePayload({
  question,
  answerIdempotencyKey,
  ...answer
}: ChoiceAnswer): WrongChoiceVocabSavePayload | null {
  const wordStableKey = question.word.wordStableKey?.trim();
  if (!isWrong(answer) || !wordStableKey) return null;
  const { collectionId, collectionItemId } = question;
  return {
    wordStableKey,
    idempotencyKey: joinKey('choice-wrong-vocab', wordStableKey, answerIdempotencyKey),
    reviewContext: { collectionId, collectionItemId, mode: 'choice' },
  };
}

export type WrongBeginnerChoiceFavoriteRequest = { vocabularyItemId: string; idempotencyKey: string };

/** The same for a word of the beginner village, which becomes a favourite there. */
export function getWrongBeginnerChoiceFavoriteRequest({
  question,
  answerIdempotencyKey,
  ...answer
}: ChoiceAnswer): WrongBeginnerChoiceFavoriteRequest | null {
  if (!isWrong(answer)) return null;
  const vocabularyItemId = question.collectionItemId;
  const idempotencyKey = joinKey('choice-wrong-beginner', vocabularyItemId, answerIdempotencyKey);
  return { vocabularyItemId, idempotencyKey };
}

/** The same for a phrase, which the vocabulary book doesn't take: it becomes a favourite of its wordbook. */
export function getWrongChoicePhraseFavoriteKey({
  question,
  answerIdempotencyKey,
  ...answer
}: ChoiceAnswer): string | null {
  if (!isWrong(answer)) return null;
  return joinKey('choice-wrong-favorite', question.collectionItemId, answerIdempotencyKey);
}

function isWrong({
  selectedOptionKey,
  correctOptionKey,
}: Pick<ChoiceAnswer, 'selectedOptionKey' | 'correctOptionKey'>): boolean {
  return Boolean(selectedOptionKey && correctOptionKey && selectedOptionKey !== correctOptionKey);
}

function joinKey(prefix: string, itemId: string, suffix = ''): string {
  return [prefix, itemId, suffix.trim()].filter(Boolean).join(':');
}
