import type { QuestionContentCategory } from '@/contracts';
import type {
  ExamPaperWrongQuestionQuery,
  ExamPaperWrongReviewRequest,
  ExamPaperWrongSort,
} from '../examPaperRecords';

export const WRONG_QUESTION_PAGE_SIZE = 20;

/** A category of the wrong-question book, of one paper or of all. */
type WrongQuestionScope = { category: QuestionContentCategory; paperId?: string };

/** Without the page's number. */
export function buildWrongQuestionListQuery({
  paperId,
  category,
  sort,
}: WrongQuestionScope & { sort: ExamPaperWrongSort }): Omit<ExamPaperWrongQuestionQuery, 'page'> {
  const paper = paperId?.trim() ? { paperId: paperId.trim() } : {};
  return { ...paper, category, status: 'unresolved', sort, pageSize: WRONG_QUESTION_PAGE_SIZE };
}

export function buildWrongQuestionCategoryRouteParams({
  category,
  paperId = '',
  paperTitle = '',
}: WrongQuestionScope & { paperTitle?: string }): Record<string, string> {
  const params = { category, paperId: paperId.trim(), paperTitle: paperTitle.trim() };
  return Object.fromEntries(Object.entries(params).filter(([, value]) => value));
}

export type WrongReviewTarget = Omit<ExamPaperWrongReviewRequest, 'kind' | 'idempotencyKey'>;

export type WrongQuestionSequenceAction = { fingerprint: string; request: ExamPaperWrongReviewRequest };

/** Names the start of a review: a repeated attempt carries the key of the failed one. */
export function wrongQuestionSequenceFingerprint({
  paperGroupId,
  category,
  sort,
}: WrongReviewTarget): string {
  return ['sequence', category, sort, paperGroupId].join(':');
}

export function buildWrongQuestionSequenceAction({
  idempotencyKey,
  ...target
}: WrongReviewTarget & { idempotencyKey: string }): WrongQuestionSequenceAction {
  return {
    fingerprint: wrongQuestionSequenceFingerprint(target),
    request: { kind: 'sequence', ...target, idempotencyKey },
  };
}
