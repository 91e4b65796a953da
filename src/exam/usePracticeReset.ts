import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useIsScreenInFront } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { examPaperQueryKeys } from './examPaperQueries';
import type { ExamPaperPracticeModule, ExamPaperPracticeReset } from './examPaperRecords';
import { resetExamPaperPracticeRecords } from './examPapersApi';
import { forgetLessonAnswers } from './keptAnswers';
import type { ResetTarget } from './ResetDialog';
import { useWishKeys } from './useWishKeys';

type PracticeResetOptions = {
  paperId: string;
  practised: ExamPaperPracticeModule;
  lessonSize: number;
  onDone: () => void;
};

type Reset = { learner: SignedInLearner; reset: ExamPaperPracticeReset };

/** Clears what the learner has answered in a category or a lesson, after a question. */
export function usePracticeReset({ paperId, practised, lessonSize, onDone }: PracticeResetOptions) {
  const queryClient = useQueryClient();
  const isInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const wishes = useWishKeys('lesson-reset');
  const [target, setTarget] = useState<ResetTarget>();

  const resetting = useMutation({
    meta: { failureMessage: '重置失败，请重试。' },
    mutationFn: ({ learner: { userId, accessToken }, reset }: Reset) =>
      wishes.send(userId, JSON.stringify(reset), (idempotencyKey) =>
        resetExamPaperPracticeRecords(accessToken, { ...reset, idempotencyKey }),
      ),
    onSuccess(_answer, { learner, reset }) {
      forgetLessonAnswers(queryClient, learner.userId, reset);
      setTarget(undefined);
      onDone();
      if (isInFront()) showToast('做题记录已清空，可重新开始。', { tone: 'success' });
      void queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(resetting.mutateAsync);

  function confirm(confirmed: ResetTarget) {
    if (!asker.accessToken) return;
    const cleared = { paperId, ...practised };
    const reset: ExamPaperPracticeReset =
      confirmed.kind === 'category'
        ? { ...cleared, kind: 'category' }
        : {
            ...cleared,
            kind: 'lesson',
            lessonIndex: confirmed.lesson.lessonIndex,
            perLessonCount: lessonSize,
          };
    void mutate({ learner: asker, reset });
  }

  return {
    isPending,
    ask(asked: ResetTarget) {
      // There may be new answers since a reset that seemed to fail.
      wishes.forget();
      setTarget(asked);
    },
    dialogProps: { target, isResetting: isPending, onClose: () => setTarget(undefined), onConfirm: confirm },
  };
}
