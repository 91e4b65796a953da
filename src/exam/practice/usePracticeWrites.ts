import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { EXAM_PAPER_ERROR_CODES } from '@/contracts';
import { useIsScreenInFront } from '@/platform/router';
import type { SignedInLearner } from '@/session/asker';
import { readLearnerMessage } from '@/session/requestErrors';
import { trackAction } from '@/telemetry/telemetry';
import { createWishKeys } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { examPaperQueryKeys } from '../examPaperQueries';
import type {
  ExamPaperAnswer,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeSession,
} from '../examPaperRecords';
import { createExamPaperClientId, skipExamPaperGroup } from '../examPapersApi';
import { rewriteGradingWords } from './attemptOutcome';
import { findPaperGroupId, takeSubmissionResult } from './practicePage';
import { buildQuestionSubmissionTelemetry } from './questionSubmissionTelemetry';
import { sendAnswers } from './sendAnswers';

type PracticeWritesOptions = {
  learner: SignedInLearner;
  view: ExamPaperPracticeGroupView;
  /** Of the group's answer in the cache. */
  queryKey: readonly unknown[];
  /** The server is about to move the session on: from now on, ask for this very group. */
  onSubmit: () => void;
  onSubmitted: (answers: ExamPaperAnswer[]) => void;
  /** An earlier attempt counts, and the server takes no other answers. */
  onRefused: () => void;
  onSkipped: (session: ExamPaperPracticeSession) => void;
};

/** Sends a group's answers, or leaves it without any. */
export function usePracticeWrites({
  learner,
  view,
  queryKey,
  onSubmit,
  onSubmitted,
  onRefused,
  onSkipped,
}: PracticeWritesOptions) {
  const queryClient = useQueryClient();
  const isInFront = useIsScreenInFront();
  const { group, session } = view;
  const target = { sessionId: session.id, paperGroupId: findPaperGroupId(view) };
  const [startedAt] = useState(Date.now);
  // The same answers are submitted once, however often it is tried. Changed ones take the place of the former.
  const [submissionIds] = useState(() => createWishKeys(() => createExamPaperClientId('submit')));
  const [clientEventId] = useState(() => createExamPaperClientId('skip'));
  const [errorText, setErrorText] = useState('');

  const submission = useMutation({
    meta: { failureMessage: SUBMISSION_FAILURE },
    async mutationFn({ accessToken, answers }: { accessToken: string; answers: ExamPaperAnswer[] }) {
      // A read under way may bring the next group already.
      await queryClient.cancelQueries({ queryKey, exact: true });
      return submissionIds.send(group.id, JSON.stringify(answers), (clientSubmissionId) =>
        sendAnswers(accessToken, group.id, { ...target, clientSubmissionId, answers }),
      );
    },
    async onSuccess(result, { answers }) {
      setErrorText('');
      // What was read meanwhile may be older than the answer.
      await queryClient.cancelQueries({ queryKey, exact: true });
      queryClient.setQueryData<ExamPaperPracticeGroupView>(
        queryKey,
        (cached) => cached && takeSubmissionResult(cached, result),
      );
      onSubmitted(answers);
      void queryClient.invalidateQueries({
        queryKey: examPaperQueryKeys.all,
        predicate: (query) => query.queryKey[1] !== 'session',
        // The pages below ask anew when the learner comes back to them, and a long wrong-question book page after page.
        refetchType: isInFront() ? 'none' : 'active',
      });
      trackAction(
        buildQuestionSubmissionTelemetry({
          attempts: result.submission.attempts,
          durationMs: Date.now() - startedAt,
          questionTypes: group.questions.map(({ questionType }) => questionType),
        }),
      );
    },
    onError(failure) {
      if ((failure as { code?: unknown }).code === EXAM_PAPER_ERROR_CODES.sessionStateInvalid) {
        onRefused();
        void queryClient.invalidateQueries({ queryKey, exact: true });
      }
      setErrorText(rewriteGradingWords(readLearnerMessage(failure) || SUBMISSION_FAILURE));
    },
  });

  const skip = useMutation({
    meta: { failureMessage: SKIP_FAILURE },
    mutationFn: (accessToken: string) => skipExamPaperGroup(accessToken, { ...target, clientEventId }),
    onSuccess: (answer) => onSkipped(answer.session),
    onError: (failure) => setErrorText(readLearnerMessage(failure) || SKIP_FAILURE),
  });

  const submitting = useSingleFlightMutationAction(submission.mutateAsync);
  const skipping = useSingleFlightMutationAction(skip.mutateAsync);
  return {
    submit(answers: ExamPaperAnswer[]) {
      onSubmit();
      void submitting.mutate({ accessToken: learner.accessToken, answers });
    },
    skip: () => void skipping.mutate(learner.accessToken),
    isSubmitting: submitting.isPending,
    isSkipping: skipping.isPending,
    // An answer whose reply was lost may turn up with the next read: then nothing has failed.
    errorText: view.latestSubmission && !skip.isError ? '' : errorText,
    clearError: () => setErrorText(''),
  };
}

const SUBMISSION_FAILURE = '提交失败，请重试。';
const SKIP_FAILURE = '进入下一题失败，请重试。';
