import { hashKey } from '@tanstack/react-query';

import { isMemberOf } from '@/contracts';
import type {
  ExamPaperAnswer,
  ExamPaperAttempt,
  ExamPaperPracticeGroupView,
  ExamPaperQuestion,
  ExamPaperSubmission,
} from '../examPaperRecords';

/** An answer as the learner edits it. Which field counts depends on the question. */
export type QuestionAnswerDraft = {
  selectedOptionId?: string;
  /** By the blank's id; one without a text is empty. */
  blanks?: Record<string, string>;
  text?: string;
};

/** By the question's id. */
export type AnswerDrafts = Record<string, QuestionAnswerDraft | undefined>;

/** The answers that were sent. */
export function answerStateFromAttempts(attempts: ExamPaperAttempt[]): AnswerDrafts {
  return Object.fromEntries(
    attempts.flatMap(({ paperQuestionId, answer }) =>
      answer ? [[paperQuestionId, readAnswer(answer)]] : [],
    ),
  );
}

/** The answers of a submitted group: as they were sent, and what was entered besides, such as a half-filled sentence. */
export function mergeSentAnswers(drafts: AnswerDrafts, attempts: ExamPaperAttempt[]): AnswerDrafts {
  return { ...drafts, ...answerStateFromAttempts(attempts) };
}

function readAnswer(answer: ExamPaperAnswer): QuestionAnswerDraft {
  switch (answer.answerType) {
    case 'option':
      return { selectedOptionId: answer.selectedOptionId };
    case 'blanks':
      return { blanks: Object.fromEntries(answer.blanks.map(({ blankId, value }) => [blankId, value])) };
    default:
      return { text: answer.text };
  }
}

/** Whether these answers were submitted, and not others before them. Servers need not tell what was answered. */
export function isSubmissionOf({ attempts }: ExamPaperSubmission, answers: ExamPaperAnswer[]): boolean {
  const told = attempts.flatMap(({ paperQuestionId, answer }) =>
    answer ? [{ ...answer, paperQuestionId }] : [],
  );
  return told.length === 0 || areSameAnswers(told, answers);
}

export function areSameAnswers(some: ExamPaperAnswer[], others: ExamPaperAnswer[]): boolean {
  const hash = (given: ExamPaperAnswer[]) =>
    hashKey([Object.fromEntries(given.map((answer) => [answer.paperQuestionId, readAnswer(answer)]))]);
  return hash(some) === hash(others);
}

/** Nothing was entered, or it was taken back. */
export function areEmpty(drafts: AnswerDrafts): boolean {
  return Object.values(drafts).every(
    (draft) =>
      !draft?.selectedOptionId && ![draft?.text, ...Object.values(draft?.blanks ?? {})].join('').trim(),
  );
}

/** What can be sent: questions without an answer, or with an empty gap, are left out. */
export function buildAnswers(questions: ExamPaperQuestion[], drafts: AnswerDrafts): ExamPaperAnswer[] {
  return questions.flatMap((question) => buildAnswer(question, drafts[question.id]) ?? []);
}

function buildAnswer(
  { id: paperQuestionId, options, blanks }: ExamPaperQuestion,
  draft: QuestionAnswerDraft = {},
): ExamPaperAnswer | undefined {
  const { selectedOptionId, text = '' } = draft;
  if (options?.length && selectedOptionId) {
    return { paperQuestionId, answerType: 'option', selectedOptionId };
  }
  if (blanks?.length) {
    const values = blanks.map(({ id }) => ({ blankId: id, value: draft.blanks?.[id] ?? '' }));
    const isComplete = values.every(({ value }) => value.trim());
    return isComplete ? { paperQuestionId, answerType: 'blanks', blanks: values } : undefined;
  }
  return text.trim() ? { paperQuestionId, answerType: 'text', text } : undefined;
}

/** A text that is reviewed is answered as a whole. */
function isArticleReview(
  { session }: ExamPaperPracticeGroupView,
  contentCategory: string | undefined,
): boolean {
  return session.mode === 'wrong_review' && isMemberOf(['word_formation', 'cloze'], contentCategory);
}

/** Of other groups, a review asks what was answered wrong: nothing else is sent. */
export function listAskedQuestions(
  view: ExamPaperPracticeGroupView,
  contentCategory: string | undefined,
): ExamPaperQuestion[] {
  const { session, group, wrongQuestions } = view;
  const asked = group.questions.filter((question) =>
    wrongQuestions.some(({ paperQuestionId }) => paperQuestionId === question.id),
  );
  const asksAll =
    session.mode !== 'wrong_review' ||
    isArticleReview(view, contentCategory) ||
    group.wrongBook.manuallyAdded ||
    // It has left the wrong-question book meanwhile, and the review still has it.
    asked.length === 0;
  return asksAll ? group.questions : asked;
}

export function prepareSubmission(
  view: ExamPaperPracticeGroupView,
  contentCategory: string | undefined,
  drafts: AnswerDrafts,
): { answers: ExamPaperAnswer[] } | { refusal: string } {
  const answers = buildAnswers(listAskedQuestions(view, contentCategory), drafts);
  if (isArticleReview(view, contentCategory) && answers.length < view.group.questions.length) {
    return { refusal: '请完成整篇大题后再提交。' };
  }
  return answers.length > 0 ? { answers } : { refusal: '请至少完成一道题后再提交。' };
}
