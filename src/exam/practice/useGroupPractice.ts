import { useState } from 'react';

import type { QuestionContentCategory } from '@/contracts';
import type { SignedInLearner } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import type { ExamPaperPracticeGroupView, ExamPaperPracticeSession } from '../examPaperRecords';
import {
  type AnswerDrafts,
  buildAnswers,
  listAskedQuestions,
  mergeSentAnswers,
  prepareSubmission,
  type QuestionAnswerDraft,
} from './practiceAnswers';
import { describePracticePage, isAutoSubmitGroup, type PracticeWrite } from './practicePage';
import { useAnswerDrafts } from './useAnswerDrafts';
import { useGroupCorrection } from './useGroupCorrection';
import { usePracticeWrites } from './usePracticeWrites';
import { useWrongBookMark } from './useWrongBookMark';

/** No question is skipped that nobody can have read. */
const SKIP_GUARD_MS = 500;

type GroupPracticeOptions = {
  learner: SignedInLearner;
  /** The group as the server knows it. */
  known: ExamPaperPracticeGroupView;
  /** Of that in the cache. */
  queryKey: readonly unknown[];
  /** As the address names it. */
  category?: QuestionContentCategory;
  hasNextSession: boolean;
  /** From now on ask for this group, wherever the session stands. */
  onKeep: () => void;
  onSkipped: (session: ExamPaperPracticeSession) => void;
};

/** Everything that a learner does with a group of questions, but for finding a way through it. */
export function useGroupPractice({
  learner,
  known,
  queryKey,
  category,
  hasNextSession,
  onKeep,
  onSkipped,
}: GroupPracticeOptions) {
  const { showToast } = useAppToast();
  const [arrivedAt] = useState(Date.now);
  const { session, group } = known;
  const contentCategory = session.category ?? category;
  const askedQuestions = listAskedQuestions(known, contentCategory);
  const entered = useAnswerDrafts(learner, known, askedQuestions);
  const { view, drafts } = entered;
  const { latestSubmission } = view;
  const contentMode = contentCategory ?? group.questions.map(({ questionType }) => questionType).join(',');

  const writes = usePracticeWrites({
    learner,
    view,
    queryKey,
    onSubmit: onKeep,
    onSubmitted: entered.noteSubmission,
    onRefused: entered.noteRefusal,
    onSkipped,
  });
  const wrongBook = useWrongBookMark({
    userId: learner.userId,
    view,
    queryKey,
    onRemoved() {
      // What is no longer in the book is no longer reviewed.
      if (session.mode === 'wrong_review') writes.skip();
    },
  });
  const correction = useGroupCorrection(view, contentMode);
  const write = findWrite({
    submission: writes.isSubmitting,
    skip: writes.isSkipping,
    wrongBookMark: wrongBook.isChanging,
    errorReport: correction.isPending,
  });

  function changeAnswers(update: (drafts: AnswerDrafts) => AnswerDrafts) {
    // Another device may move the session on: what is half written stays in sight.
    onKeep();
    entered.setDrafts(update);
  }

  return {
    view,
    shownVersion: entered.shownVersion,
    switchVersion: entered.switchVersion,
    page: describePracticePage(view, { write, hasNextSession }),
    isBusy: write !== undefined,
    errorText: writes.errorText,
    answers: latestSubmission ? mergeSentAnswers(drafts, latestSubmission.attempts) : drafts,
    askedQuestions,
    correctionContext: { sessionId: session.id, paperGroupId: group.id, contentMode },
    correction,
    wrongBook,
    changeAnswers,
    /** A choice that stands alone is submitted with it. */
    answer(questionId: string, draft: QuestionAnswerDraft) {
      changeAnswers((present) => ({ ...present, [questionId]: draft }));
      if (!isAutoSubmitGroup(view)) return;
      writes.clearError();
      writes.submit(buildAnswers(group.questions, { [questionId]: draft }));
    },
    submit() {
      const prepared = prepareSubmission(view, contentCategory, drafts);
      if ('answers' in prepared) return writes.submit(prepared.answers);
      writes.clearError();
      showToast(prepared.refusal);
    },
    skip() {
      // The second of two quick presses was meant for the group before.
      if (Date.now() - arrivedAt >= SKIP_GUARD_MS) writes.skip();
    },
  };
}

/** One write at a time. */
function findWrite(pending: Record<PracticeWrite, boolean>): PracticeWrite | undefined {
  return (Object.keys(pending) as PracticeWrite[]).find((write) => pending[write]);
}
