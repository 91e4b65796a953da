import { useMutation, useQueryClient } from '@tanstack/react-query';

import type { QuestionContentCategory } from '@/contracts';
import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { examPaperQueryKeys } from '../examPaperQueries';
import type { ExamPaperWrongQuestion, ExamPaperWrongSort } from '../examPaperRecords';
import { createExamPaperWrongReviewSessions } from '../examPapersApi';
import { useWishKeys } from '../useWishKeys';
import {
  buildWrongQuestionSequenceAction,
  type WrongReviewTarget,
  wrongQuestionSequenceFingerprint,
} from './wrongQuestionLists';

type ReviewStart = { learner: SignedInLearner; target: WrongReviewTarget };

/** Practises the wrong questions of a category again, beginning with the one that was pressed. */
export function useWrongReview(category: QuestionContentCategory, sort: ExamPaperWrongSort) {
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const isInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const wishes = useWishKeys('sequence-wrong-review');

  const starting = useMutation({
    meta: { failureMessage: '创建错题练习失败，请重试。' },
    mutationFn: ({ learner: { userId, accessToken }, target }: ReviewStart) =>
      wishes.send(userId, wrongQuestionSequenceFingerprint(target), (idempotencyKey) => {
        const { request } = buildWrongQuestionSequenceAction({ ...target, idempotencyKey });
        return createExamPaperWrongReviewSessions(accessToken, request);
      }),
    onSuccess({ sessions: [first] }, { learner }) {
      if (!first)
        void queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.wrongRoot(learner.userId) });
      // The learner may have gone on meanwhile.
      if (!isInFront()) return;
      if (!first) return showToast('这道题已不在错题本中。');
      router.push({ pathname: '/question-practice', params: { sessionId: first.session.id, category } });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(starting.mutateAsync);
  return {
    /** One at a time: a second press is dropped. */
    start({ paperGroupId, category: ownCategory }: ExamPaperWrongQuestion) {
      if (!asker.accessToken) return;
      void mutate({ learner: asker, target: { paperGroupId, category: ownCategory, sort } });
    },
    isPending,
    startedGroupId: isPending ? starting.variables?.target.paperGroupId : undefined,
  };
}
