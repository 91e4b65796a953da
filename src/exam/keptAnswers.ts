import { partialMatchKey, type QueryClient } from '@tanstack/react-query';

import { KEPT_KEY } from '@/session/queryClient';
import type {
  ExamPaperPracticeReset,
  ExamPaperPracticeSession,
  ExamPaperPracticeSessionRequest,
} from './examPaperRecords';
import type { AnswerDrafts } from './practice/practiceAnswers';

/** What a learner has entered for a group and not yet sent. */
export type KeptAnswers = {
  drafts: AnswerDrafts;
  /** A review has none. */
  lesson?: PractisedLesson;
};

export type PractisedLesson = Omit<ExamPaperPracticeSessionRequest, 'mode' | 'idempotencyKey'>;

type OpenedLesson = { sessionId: string; lesson: PractisedLesson };

type Mode = ExamPaperPracticeSession['mode'];

const getModeKey = (userId: string, mode: Mode) => [KEPT_KEY, 'answer-drafts', userId, mode] as const;

/**
 * Answers belong to their group. They outlive the page and its session, which is a new one at each entry: neither a
 * wrong press nor an expired login costs an essay.
 */
export const getKeptAnswersKey = (userId: string, mode: Mode, groupId: string) =>
  [...getModeKey(userId, mode), groupId] as const;

const getPractisedLessonKey = (userId: string) => [KEPT_KEY, 'practised-lesson', userId] as const;

/** Sessions don't say which lesson they go through: who opens one has to note it, for a later reset of the lesson. */
export function notePractisedLesson(queryClient: QueryClient, userId: string, opened: OpenedLesson): void {
  queryClient.setQueryData(getPractisedLessonKey(userId), opened);
}

export function findPractisedLesson(
  queryClient: QueryClient,
  userId: string,
  sessionId: string,
): PractisedLesson | undefined {
  const opened = queryClient.getQueryData<OpenedLesson>(getPractisedLessonKey(userId));
  return opened?.sessionId === sessionId ? opened.lesson : undefined;
}

/** For a reset of a lesson, or of all in a category. */
export function forgetLessonAnswers(
  queryClient: QueryClient,
  userId: string,
  { kind: _kind, ...cleared }: ExamPaperPracticeReset,
): void {
  queryClient.removeQueries({
    queryKey: getModeKey(userId, 'normal'),
    predicate: ({ state }) => partialMatchKey([(state.data as KeptAnswers | undefined)?.lesson], [cleared]),
  });
}

/** For a reset of the answers to a group of the wrong-question book. */
export function forgetReviewAnswers(queryClient: QueryClient, userId: string, groupId: string): void {
  queryClient.removeQueries({ queryKey: getKeptAnswersKey(userId, 'wrong_review', groupId), exact: true });
}
