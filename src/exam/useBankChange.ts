import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useAsker } from '@/session/asker';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightAction } from '@/ui/useSingleFlight';
import { examPaperQueryKeys } from './examPaperQueries';
import type { ExamPaperSummary } from './examPaperRecords';
import { addActiveExamPaper, createExamPaperClientId, removeActiveExamPaper } from './examPapersApi';

type BankChange = 'add' | 'remove';

type BankChangeOptions = {
  /** Begins the idempotency keys. */
  keyKind: 'detail' | 'selection';
  /** For failures that have no words for learners. */
  failureMessages: Record<BankChange, string>;
  /** The server has done it; the lists are still on their way. */
  onDone: (change: BankChange, paper: ExamPaperSummary) => void;
};

/** Puts a paper into the learner's bank, or takes it out. A repeated attempt carries the key of the failed one. */
export function useBankChange({ keyKind, failureMessages, onDone }: BankChangeOptions) {
  const queryClient = useQueryClient();
  const { accessToken } = useAsker();
  const { isPending, run } = useSingleFlightAction();
  const [keys] = useState(() =>
    createRetryableIdempotencyKeySession(`exam-paper-${keyKind}`, () => createExamPaperClientId(keyKind)),
  );

  function describeWrite(change: BankChange) {
    const getFingerprint = ({ id }: ExamPaperSummary) => `${id}:${change}`;
    return {
      meta: { failureMessage: failureMessages[change] },
      async mutationFn(paper: ExamPaperSummary) {
        if (!accessToken) return;
        const idempotencyKey = keys.getOrCreate(getFingerprint(paper));
        await (change === 'add'
          ? addActiveExamPaper(accessToken, { paperId: paper.id, idempotencyKey })
          : removeActiveExamPaper(accessToken, paper.id, idempotencyKey));
      },
      onSuccess(_answer: void, paper: ExamPaperSummary) {
        keys.complete(getFingerprint(paper));
        onDone(change, paper);
        // Until they are there, the buttons say what they said before: so nobody may press them.
        return queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });
      },
    };
  }
  const writes = { add: useMutation(describeWrite('add')), remove: useMutation(describeWrite('remove')) };

  return {
    isPending,
    /** One at a time: a second press is dropped. */
    change(change: BankChange, paper: ExamPaperSummary) {
      run(() => writes[change].mutateAsync(paper)).catch(() => {});
    },
  };
}
