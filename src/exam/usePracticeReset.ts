import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useAsker } from '@/session/asker';
import { useAppToast } from '@/ui/AppToast';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { examPaperQueryKeys } from './examPaperQueries';
import type { ExamPaperPracticeModule } from './examPaperRecords';
import { createExamPaperClientId, resetExamPaperPracticeRecords } from './examPapersApi';
import type { ResetTarget } from './ResetDialog';

type PracticeResetOptions = {
  paperId: string;
  practised: ExamPaperPracticeModule;
  lessonSize: number;
  onDone: () => void;
};

/** Clears what the learner has answered in a category or a lesson. */
export function usePracticeReset({ paperId, practised, lessonSize, onDone }: PracticeResetOptions) {
  const queryClient = useQueryClient();
  const { showToast } = useAppToast();
  const { accessToken } = useAsker();
  const [keys] = useState(() =>
    createRetryableIdempotencyKeySession('exam-paper-lesson-reset', () =>
      createExamPaperClientId('lesson-reset'),
    ),
  );

  const reset = useMutation({
    meta: { failureMessage: '重置失败，请重试。' },
    async mutationFn(target: ResetTarget) {
      if (!accessToken) return;
      const scope =
        target.kind === 'category'
          ? { kind: target.kind }
          : { kind: target.kind, lessonIndex: target.lesson.lessonIndex, perLessonCount: lessonSize };
      const fingerprint = [
        paperId,
        practised.practiceCategoryKey ?? practised.category,
        ...Object.values(scope),
      ];
      const idempotencyKey = keys.getOrCreate(fingerprint.join(':'));
      await resetExamPaperPracticeRecords(accessToken, { paperId, ...practised, ...scope, idempotencyKey });
      keys.complete(fingerprint.join(':'));
    },
    onSuccess() {
      onDone();
      showToast('做题记录已清空，可重新开始。', { tone: 'success' });
      void queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });
    },
  });
  return useSingleFlightMutationAction(reset.mutateAsync);
}
