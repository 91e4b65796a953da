import { useEffect, useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';
import { type AnswerDrafts, buildAnswers, isSubmissionOf } from './practiceAnswers';
import { isAutoSubmitGroup } from './practicePage';

type Entered = {
  drafts: AnswerDrafts;
  /** Submitting them has failed, as far as the learner knows. */
  hasFailed: boolean;
};

/**
 * What a learner has entered and not yet sent outlives the page: neither a wrong press nor a session that ends costs
 * an essay. It is never written to the device, and another learner's first answer ends it.
 */
const kept = { userId: '', enteredByGroup: new Map<string, Entered>() };

/** The answers to a group as they are entered. They are there again when the group returns, unless it was submitted. */
export function useAnswerDrafts({ userId }: SignedInLearner, known: ExamPaperPracticeGroupView) {
  const name = `${known.session.id} ${known.group.id}`;
  const [entered, setEntered] = useState<Entered>(() => {
    const found = kept.userId === userId ? kept.enteredByGroup.get(name) : undefined;
    return found && (found.hasFailed || !known.latestSubmission) ? found : { drafts: {}, hasFailed: false };
  });
  const { drafts, hasFailed } = entered;

  // An attempt that seemed to fail may have arrived. What the learner has changed since is not submitted all the same.
  const isOutdated =
    hasFailed &&
    known.latestSubmission &&
    !isSubmissionOf(known.latestSubmission, buildAnswers(known.group.questions, drafts));
  const view = isOutdated ? { ...known, latestSubmission: undefined } : known;

  // A choice that submits itself was sent, or has failed: found again, it would look as if it had been taken.
  const isKept = !view.latestSubmission && !isAutoSubmitGroup(view);
  useEffect(() => {
    if (kept.userId !== userId) Object.assign(kept, { userId, enteredByGroup: new Map() });
    if (isKept) kept.enteredByGroup.set(name, entered);
    else kept.enteredByGroup.delete(name);
  }, [userId, name, isKept, entered]);

  return {
    /** The group, without a submission that the learner's answers have overtaken. */
    view,
    drafts,
    setDrafts: (update: (drafts: AnswerDrafts) => AnswerDrafts) =>
      setEntered((present) => ({ ...present, drafts: update(present.drafts) })),
    noteSubmission: (isSettled: boolean) => setEntered((present) => ({ ...present, hasFailed: !isSettled })),
  };
}
