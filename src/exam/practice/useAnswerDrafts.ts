import { hashKey, type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import { KEPT_KEY } from '@/session/queryClient';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';
import { type AnswerDrafts, buildAnswers, isSubmissionOf } from './practiceAnswers';
import { findPaperGroupId, isAutoSubmitGroup } from './practicePage';

type Entered = {
  drafts: AnswerDrafts;
  /** The server has them, as far as this page knows. */
  isSent: boolean;
  /** In which they were entered last. */
  sessionId?: string;
};

/**
 * What a learner has entered and not yet sent outlives the page and its session, which is a new one at each entry:
 * neither a wrong press nor an expired login costs an essay.
 */
const getDraftsKey = (userId: string, view: ExamPaperPracticeGroupView) =>
  [KEPT_KEY, 'answer-drafts', userId, view.session.mode, findPaperGroupId(view)] as const;

/** For a reset of the answers to these groups of the wrong-question book. */
export const forgetReviewDrafts = (queryClient: QueryClient, userId: string, groupIds: string[]) =>
  groupIds.forEach((id) =>
    queryClient.removeQueries({
      queryKey: [KEPT_KEY, 'answer-drafts', userId, 'wrong_review', id],
      exact: true,
    }),
  );

/** For a reset of the answers given in this session. */
export const forgetSessionDrafts = (queryClient: QueryClient, userId: string, sessionIds: string[]) =>
  queryClient.removeQueries({
    queryKey: [KEPT_KEY, 'answer-drafts', userId, 'normal'],
    predicate: ({ state }) => sessionIds.includes((state.data as Entered).sessionId ?? ''),
  });

/** The answers to a group as they are entered. They are there again when the group returns, unless it was submitted. */
export function useAnswerDrafts({ userId }: SignedInLearner, known: ExamPaperPracticeGroupView) {
  const queryClient = useQueryClient();
  const queryKey = getDraftsKey(userId, known);
  const forget = () => queryClient.removeQueries({ queryKey, exact: true });
  const [entered, setEntered] = useState<Entered>(() => {
    const found = queryClient.getQueryData<Entered>(queryKey);
    return found ?? { drafts: {}, isSent: false };
  });
  const { drafts, isSent } = entered;
  const hasDrafts = Object.keys(drafts).length > 0;

  // An attempt that seemed to fail may have arrived. What the learner has changed since is not submitted all the same.
  const isOutdated =
    !isSent &&
    hasDrafts &&
    known.latestSubmission &&
    !isSubmissionOf(known.latestSubmission, buildAnswers(known.group.questions, drafts));
  const view = isOutdated ? { ...known, latestSubmission: undefined } : known;

  // A choice that submits itself was sent, or has failed: found again, it would look as if it had been taken.
  const isKept = hasDrafts && !view.latestSubmission && !isAutoSubmitGroup(view);
  const keep = useEffectEvent(() => {
    if (isKept) queryClient.setQueryData(queryKey, { ...entered, sessionId: known.session.id });
    else forget();
  });
  useEffect(() => keep(), [isKept, entered]);

  return {
    /** The group, without a submission that the learner's answers have overtaken. */
    view,
    drafts,
    setDrafts: (update: (drafts: AnswerDrafts) => AnswerDrafts) =>
      setEntered((present) => ({ isSent: false, drafts: update(present.drafts) })),
    noteSubmission(isSettled: boolean) {
      // The learner may have left the page meanwhile. What they have written since, back again, was not submitted.
      const kept = queryClient.getQueryData<Entered>(queryKey);
      if (isSettled && hashKey([kept?.drafts]) === hashKey([drafts])) forget();
      setEntered((present) => ({ ...present, isSent: isSettled }));
    },
  };
}
