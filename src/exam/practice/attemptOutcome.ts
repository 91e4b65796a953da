import { EXAM_PAPER_MISSING_OBJECTIVE_ANSWER_FEEDBACK } from '@/contracts';
import type { ExamPaperAttempt, ExamPaperQuestion, ExamPaperSubmission } from '../examPaperRecords';
import { formatClozeOptionLabel } from './articles';

/** What learners read of an attempt. Of several, the first in this order speaks for all. */
export const ATTEMPT_OUTCOME_LABELS = {
  pending: '等待判定',
  failed: '智能评分失败',
  incorrect: '回答错误',
  ungraded: EXAM_PAPER_MISSING_OBJECTIVE_ANSWER_FEEDBACK,
  unanswered: '未作答',
  correct: '回答正确',
};

export type AttemptOutcome = keyof typeof ATTEMPT_OUTCOME_LABELS;

const OUTCOMES = Object.keys(ATTEMPT_OUTCOME_LABELS) as AttemptOutcome[];

export function attemptOutcome({ gradingStatus, correctness }: ExamPaperAttempt): AttemptOutcome {
  if (gradingStatus === 'pending' || gradingStatus === 'processing') return 'pending';
  if (gradingStatus === 'failed') return 'failed';
  if (correctness === 'incorrect') return 'incorrect';
  // Without a standard answer there is no verdict.
  if (gradingStatus === 'completed' && !correctness) return 'ungraded';
  return gradingStatus === 'unanswered' ? 'unanswered' : 'correct';
}

/** The outcome of an article, whose questions are answered together. */
export function groupOutcome(attempts: ExamPaperAttempt[]): AttemptOutcome {
  const outcomes = attempts.map(attemptOutcome);
  return OUTCOMES.find((outcome) => outcomes.includes(outcome)) ?? 'correct';
}

export function findOwnAttempts(
  submission: ExamPaperSubmission | null | undefined,
  questions: ExamPaperQuestion[],
): ExamPaperAttempt[] | undefined {
  return submission?.attempts.filter(({ paperQuestionId }) =>
    questions.some(({ id }) => id === paperQuestionId),
  );
}

/** Servers speak of "AI 评分", learners read of 智能评分. */
export function rewriteGradingWords(text: string): string {
  return text.replace(/AI\s*评分/gi, '智能评分').replace(/\s+智能评分/g, '智能评分');
}

/** The right option, where the question still has it. */
export function describeSolution(
  question: ExamPaperQuestion | undefined,
  { optionDetail }: ExamPaperAttempt,
): string | undefined {
  const option = question?.options?.find(({ id }) => id === optionDetail?.correctOptionId);
  return option && `正确答案：${formatClozeOptionLabel(option)}`;
}
