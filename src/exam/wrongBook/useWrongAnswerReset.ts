import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import type { QuestionContentCategory } from '@/contracts';
import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/AppToast';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { examPaperQueryKeys } from '../examPaperQueries';
import type { ExamPaperWrongSort } from '../examPaperRecords';
import {
  createExamPaperClientId,
  fetchAllExamPaperWrongQuestions,
  resetExamPaperPracticeRecords,
} from '../examPapersApi';

type WrongAnswerResetOptions = {
  category: QuestionContentCategory;
  /** Left out: all papers. */
  paperId?: string;
  sort: ExamPaperWrongSort;
  onDone: () => void;
};

/** Clears the answers given in reviews of a category. Its questions stay in the wrong-question book. */
export function useWrongAnswerReset({ category, paperId, sort, onDone }: WrongAnswerResetOptions) {
  const queryClient = useQueryClient();
  const { showToast } = useAppToast();
  const { accessToken } = useAsker();
  const [keys] = useState(() =>
    createRetryableIdempotencyKeySession('exam-paper-wrong-book-answer-reset', () =>
      createExamPaperClientId('wrong-book-answer-reset'),
    ),
  );

  const reset = useMutation({
    meta: { failureMessage: '重置失败，请重试。' },
    async mutationFn() {
      if (!accessToken) return;
      const fingerprint = `${paperId ?? 'all'}:${category}`;
      const key = keys.getOrCreate(fingerprint);
      const scope = paperId ? { paperId, category, sort } : { category, sort };
      const { items } = await fetchAllExamPaperWrongQuestions(accessToken, scope);
      const paperIds = new Set(items.map((item) => item.paperId));
      await Promise.all(
        [...paperIds].map((id) =>
          resetExamPaperPracticeRecords(accessToken, {
            kind: 'category',
            paperId: id,
            category,
            wrongOnly: true,
            idempotencyKey: `${key}:${id}`,
          }),
        ),
      );
      keys.complete(fingerprint);
    },
    async onSuccess() {
      onDone();
      await queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });
      showToast('已清除错题本中已保存的答案，错题仍会保留在错题本中。', { tone: 'success' });
    },
  });
  return useSingleFlightMutationAction(reset.mutateAsync);
}
