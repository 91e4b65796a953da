import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useIsScreenInFront } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import { examPaperQueryKeys } from './examPaperQueries';
import type { ExamPaperSummary } from './examPaperRecords';
import { addActiveExamPaper, removeActiveExamPaper } from './examPapersApi';
import { useWishKeys } from './useWishKeys';

type BankChange = 'add' | 'remove';

/** Changes of the bank go out one after another, from whatever screen: a late one must not undo a newer one. */
export const BANK_CHANGES = { id: 'exam-paper-bank' };

type BankChangeOptions = {
  /** Begins the idempotency keys. */
  keyKind: 'detail' | 'selection';
  /** For failures that have no words for learners. */
  failureMessages: Record<BankChange, string>;
  /** The server has done it, and the learner is still here; the lists are on their way. */
  onDone: (change: BankChange, paper: ExamPaperSummary) => void;
};

type BankWrite = { paper: ExamPaperSummary; learner: SignedInLearner };

/** Puts a paper into the learner's bank, or takes it out. */
export function useBankChange({ keyKind, failureMessages, onDone }: BankChangeOptions) {
  const queryClient = useQueryClient();
  const isInFront = useIsScreenInFront();
  const asker = useAsker();
  const wishes = useWishKeys(keyKind);
  const { isPending, run } = useSingleFlightAction();

  const readAgain = () => queryClient.invalidateQueries({ queryKey: examPaperQueryKeys.all });

  function describeWrite(change: BankChange) {
    return {
      scope: BANK_CHANGES,
      meta: { failureMessage: failureMessages[change] },
      mutationFn: ({ paper: { id }, learner: { userId, accessToken } }: BankWrite) =>
        wishes.send(`${userId} ${id}`, change, (idempotencyKey) =>
          change === 'add'
            ? addActiveExamPaper(accessToken, { paperId: id, idempotencyKey })
            : removeActiveExamPaper(accessToken, id, idempotencyKey),
        ),
      onSuccess(_answer: void, { paper }: BankWrite) {
        if (isInFront()) onDone(change, paper);
        // Until the lists are there, the buttons say what they said before: so nobody may press them.
        return readAgain();
      },
      // Perhaps only the answer was lost.
      onError: () => void readAgain(),
    };
  }
  const writes = { add: useMutation(describeWrite('add')), remove: useMutation(describeWrite('remove')) };

  return {
    isPending,
    /** One at a time: a second press is dropped. */
    change(change: BankChange, paper: ExamPaperSummary) {
      if (!asker.accessToken) return;
      run(() => writes[change].mutateAsync({ paper, learner: asker })).catch(() => {});
    },
  };
}
