import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import type { ExamPaperAnswer, ExamPaperPracticeGroupView, ExamPaperQuestion } from '../examPaperRecords';
import { findPractisedLesson, getKeptAnswersKey, type KeptAnswers } from '../keptAnswers';
import { type AnswerDrafts, areEmpty, areSameAnswers, buildAnswers, isSubmissionOf } from './practiceAnswers';
import { findPaperGroupId, isAutoSubmitGroup } from './practicePage';

/** The server has other answers to a group than those that the learner has still to send. */
export type AnswerVersion = 'submitted' | 'unsent';

type Entered = {
  drafts: AnswerDrafts;
  /** What was submitted before the latest change: who deletes back to its very words is still writing. */
  revisedSubmissionId?: string;
  /** The server has taken them from this page, in whatever words it tells them. */
  isSent?: boolean;
};

/**
 * The answers to a group as they are entered. They are there again when the group returns, unless they were submitted.
 * The server may have others by then: from another device, or what stood here before the learner wrote on. Then both
 * stay, and the page shows one of them.
 */
export function useAnswerDrafts(
  { userId }: SignedInLearner,
  known: ExamPaperPracticeGroupView,
  askedQuestions: ExamPaperQuestion[],
) {
  const queryClient = useQueryClient();
  const { group, latestSubmission, session } = known;
  const queryKey = getKeptAnswersKey(userId, session.mode, findPaperGroupId(known));
  const forget = () => queryClient.removeQueries({ queryKey, exact: true });

  const [found] = useState(() => queryClient.getQueryData<KeptAnswers>(queryKey));
  // A review may ask less than it did: answers to the rest can't be sent.
  const [entered, setEntered] = useState<Entered>(() => ({
    drafts: Object.fromEntries(
      Object.entries(found?.drafts ?? {}).filter(([id]) => askedQuestions.some((asked) => asked.id === id)),
    ),
  }));
  /** A page that opens shows what was submitted. What is being written stays in sight. */
  const [isWriting, setIsWriting] = useState(!latestSubmission);

  const { drafts } = entered;
  const isSubmitted =
    entered.isSent ||
    (latestSubmission &&
      latestSubmission.id !== entered.revisedSubmissionId &&
      isSubmissionOf(latestSubmission, buildAnswers(group.questions, drafts)));
  // A choice that submits itself was sent, or has failed: found again, it would look as if it had been taken.
  const isUnsent = !isAutoSubmitGroup(known) && Object.keys(drafts).length > 0 && !isSubmitted;
  const isKept = isUnsent && !areEmpty(drafts);
  const versionInSight: AnswerVersion = isWriting ? 'unsent' : 'submitted';
  // Who has deleted all is still writing, and leaves nothing behind to go on with.
  const hasTwoVersions = latestSubmission && (isWriting ? isUnsent : isKept);
  const shownVersion = hasTwoVersions ? versionInSight : undefined;

  const keep = useEffectEvent(() => {
    if (!isKept) return forget();
    const lesson = findPractisedLesson(queryClient, userId, session.id) ?? found?.lesson;
    queryClient.setQueryData<KeptAnswers>(queryKey, { drafts, lesson });
  });
  useEffect(() => keep(), [isKept, drafts]);

  return {
    /** The group as the page shows it: without a submission while the learner writes something else. */
    view: shownVersion === 'unsent' ? { ...known, latestSubmission: undefined } : known,
    drafts: shownVersion === 'submitted' ? {} : drafts,
    /** Left out: there is only one. */
    shownVersion,
    switchVersion: () => setIsWriting(!isWriting),
    setDrafts(update: (drafts: AnswerDrafts) => AnswerDrafts) {
      setIsWriting(true);
      setEntered((present) => ({
        drafts: update(present.drafts),
        revisedSubmissionId: latestSubmission?.id,
      }));
    },
    noteSubmission(submitted: ExamPaperAnswer[]) {
      // The learner may have left the page meanwhile. What they have written since, back again, was not submitted.
      const kept = queryClient.getQueryData<KeptAnswers>(queryKey);
      if (kept && areSameAnswers(submitted, buildAnswers(group.questions, kept.drafts))) forget();
      // Here nothing can be written meanwhile.
      setEntered((present) => ({ ...present, isSent: true }));
    },
    /** The server takes no other answers than those it has. */
    noteRefusal: () => setIsWriting(false),
  };
}
