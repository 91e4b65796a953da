import { useEffect, useState } from 'react';

import type { SignedInLearner } from '@/session/asker';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';
import type { AnswerDrafts } from './practiceAnswers';
import { isAutoSubmitGroup } from './practicePage';

/**
 * What a learner has entered and not yet sent outlives the page: neither a wrong press nor a session that ends costs
 * an essay. It is never written to the device, and another learner's first answer ends it.
 */
const kept = { userId: '', draftsByGroup: new Map<string, AnswerDrafts>() };

/** The answers to a group as they are entered. They are there again when the group returns, unless it was submitted. */
export function useAnswerDrafts({ userId }: SignedInLearner, view: ExamPaperPracticeGroupView) {
  const name = `${view.session.id} ${view.group.id}`;
  // A choice that submits itself was sent, or has failed: found again, it would look as if it had been taken.
  const isKept = !view.latestSubmission && !isAutoSubmitGroup(view);
  const [drafts, setDrafts] = useState<AnswerDrafts>(
    () => (isKept && kept.userId === userId && kept.draftsByGroup.get(name)) || {},
  );

  useEffect(() => {
    if (kept.userId !== userId) Object.assign(kept, { userId, draftsByGroup: new Map() });
    if (isKept) kept.draftsByGroup.set(name, drafts);
    else kept.draftsByGroup.delete(name);
  }, [userId, name, isKept, drafts]);

  return [drafts, setDrafts] as const;
}
