import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { MobileAuthRequiredError, readLearnerMessage } from '@/session/requestErrors';
import { useAppToast } from '@/ui/AppToast';
import { createRetryableIdempotencyKeySession } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import type { DictionaryVocabStatus } from './dictionaryRecords';
import {
  buildVocabStatusQuery,
  dictionaryVocabQueryKeys,
  type VocabBook,
  vocabBooks,
} from './dictionaryVocabQueries';

export type VocabToggle = { isSaved: boolean; isBusy: boolean; toggle: () => void };

type Change = { accessToken: string; stableKey: string; isSaved: boolean; fingerprint: string };

/** Puts an entry into the vocabulary book, or takes it out. The mark changes at once, and back if that fails. */
export function useVocabToggle(book: VocabBook, stableKey: string): VocabToggle {
  const { save, remove, keySession, failureMessage } = vocabBooks[book];
  const router = useAppRouter();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const asker = useAsker();
  const { userId, accessToken } = asker;
  const [idempotencyKeys] = useState(() => createRetryableIdempotencyKeySession(keySession));
  const status = useQuery(buildVocabStatusQuery(book, asker, stableKey));
  const isSaved = status.data?.saved ?? false;

  const getStatusKey = (change: Change) => dictionaryVocabQueryKeys.status(book, userId, change.stableKey);
  const { mutateAsync } = useMutation({
    meta: { suppressGlobalError: true },
    mutationFn: (change: Change) => {
      const write = change.isSaved ? remove : save;
      return write(change.accessToken, change.stableKey, idempotencyKeys.getOrCreate(change.fingerprint));
    },
    async onMutate(change) {
      const queryKey = getStatusKey(change);
      await queryClient.cancelQueries({ queryKey, exact: true });
      const previous = queryClient.getQueryData<DictionaryVocabStatus>(queryKey);
      queryClient.setQueryData<DictionaryVocabStatus>(queryKey, {
        ...previous,
        saved: !change.isSaved,
        status: change.isSaved ? 'removed' : 'saved',
      });
      return previous;
    },
    onSuccess(answer, change) {
      idempotencyKeys.complete(change.fingerprint);
      queryClient.setQueryData(getStatusKey(change), answer);
      void queryClient.invalidateQueries({ queryKey: dictionaryVocabQueryKeys.entries(book, userId) });
    },
    onError(failure, change, previous) {
      const queryKey = getStatusKey(change);
      if (previous) queryClient.setQueryData(queryKey, previous);
      else void queryClient.resetQueries({ queryKey, exact: true });
      // The sign-in alert has told already.
      if (failure instanceof MobileAuthRequiredError) return;
      showToast(readLearnerMessage(failure) || failureMessage, { tone: 'error' });
    },
  });
  const change = useSingleFlightMutationAction(mutateAsync);

  return {
    isSaved,
    isBusy: status.isLoading || change.isPending,
    toggle() {
      if (!stableKey) return;
      if (!accessToken) return router.push('/profile');
      const fingerprint = `${stableKey}:${isSaved ? 'remove' : 'save'}`;
      void change.mutate({ accessToken, stableKey, isSaved, fingerprint });
    },
  };
}
