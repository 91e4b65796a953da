import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import type { QuestionContentCategory } from '@/contracts';
import { useIsScreenInFront } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { examPaperQueryKeys } from '../examPaperQueries';
import type { ExamPaperWrongSort } from '../examPaperRecords';
import { fetchAllExamPaperWrongQuestions, resetExamPaperPracticeRecords } from '../examPapersApi';
import { forgetReviewAnswers } from '../keptAnswers';
import { useWishKeys } from '../useWishKeys';

type WrongAnswers = {
  category: QuestionContentCategory;
  /** Left out: all papers. */
  paperId?: string;
  sort: ExamPaperWrongSort;
};

type Reset = { learner: SignedInLearner; wrongAnswers: WrongAnswers };

/** Clears the answers given in reviews of a category, after a question. The questions stay in the wrong-question book. */
export function useWrongAnswerReset(shown: WrongAnswers) {
  const queryClient = useQueryClient();
  const isInFront = useIsScreenInFront();
  const { showToast } = useAppToast();
  const asker = useAsker();
  const wishes = useWishKeys('wrong-book-answer-reset');
  const [isAsking, setIsAsking] = useState(false);

  const resetting = useMutation({
    meta: { failureMessage: '重置失败，请重试。' },
    async mutationFn({ learner: { userId, accessToken }, wrongAnswers }: Reset) {
      const { category, paperId } = wrongAnswers;
      const { items } = await fetchAllExamPaperWrongQuestions(accessToken, wrongAnswers);
      const paperIds = new Set(items.map((item) => item.paperId));
      await wishes.send(userId, `${paperId ?? 'all'}:${category}`, (key) =>
        Promise.all(
          [...paperIds].map((id) =>
            resetExamPaperPracticeRecords(accessToken, {
              kind: 'category',
              paperId: id,
              category,
              wrongOnly: true,
              idempotencyKey: `${key}:${id}`,
            }),
          ),
        ),
      );
      for (const { paperGroupId } of items) forgetReviewAnswers(queryClient, userId, paperGroupId);
    },
    async onSuccess() {
      setIsAsking(false);
      await queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });
      if (isInFront()) showToast('已清除错题本中已保存的答案，错题仍会保留在错题本中。', { tone: 'success' });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(resetting.mutateAsync);

  return {
    isPending,
    isAsking,
    ask() {
      // There may be new answers since a reset that seemed to fail.
      wishes.forget();
      setIsAsking(true);
    },
    confirm() {
      if (asker.accessToken) void mutate({ learner: asker, wrongAnswers: shown });
    },
    cancel() {
      if (!isPending) setIsAsking(false);
    },
  };
}
