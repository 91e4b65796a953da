import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import type { QuestionContentCategory } from '@/contracts';
import { useAppRouter, useIsScreenInFront } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import type { ExamPaperWrongQuestion, ExamPaperWrongSort } from '../examPaperRecords';
import { createExamPaperClientId, createExamPaperWrongReviewSessions } from '../examPapersApi';
import { buildWrongQuestionSequenceAction, wrongQuestionSequenceFingerprint } from './wrongQuestionLists';

/** Practises the wrong questions of a category again, beginning with the one that was pressed. */
export function useWrongReview(category: QuestionContentCategory, sort: ExamPaperWrongSort) {
  const router = useAppRouter();
  const isInFront = useIsScreenInFront();
  const { accessToken } = useAsker();
  const [keys] = useState(() =>
    createRetryableIdempotencyKeySession('exam-paper-sequence-wrong-review', () =>
      createExamPaperClientId('sequence-wrong-review'),
    ),
  );

  const starting = useMutation({
    meta: { failureMessage: '创建错题练习失败，请重试。' },
    async mutationFn(question: ExamPaperWrongQuestion) {
      if (!accessToken) return;
      const target = { paperGroupId: question.paperGroupId, category: question.category, sort };
      const fingerprint = wrongQuestionSequenceFingerprint(target);
      const { request } = buildWrongQuestionSequenceAction({
        ...target,
        idempotencyKey: keys.getOrCreate(fingerprint),
      });
      const { sessions } = await createExamPaperWrongReviewSessions(accessToken, request);
      keys.complete(fingerprint);
      const [first] = sessions;
      // The learner may have gone on meanwhile.
      if (!first || !isInFront()) return;
      router.push({ pathname: '/question-practice', params: { sessionId: first.session.id, category } });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(starting.mutateAsync);
  return {
    /** One at a time: a second press is dropped. */
    start: (question: ExamPaperWrongQuestion) => void mutate(question),
    isPending,
    startedGroupId: isPending ? starting.variables?.paperGroupId : undefined,
  };
}
