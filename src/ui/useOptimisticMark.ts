import { type QueryClient, type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useAppRouter } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { isToldElsewhere, readLearnerMessage } from '@/session/requestErrors';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { useAppToast } from './AppToast';
import { createRetryableIdempotencyKeySession } from './idempotencyKeys';
import { useSingleFlightMutationAction } from './useSingleFlight';

/** `MarkRecord` is what the server says of the mark; `Cached` the cached answer that holds it, often the same. */
export type OptimisticMarkOptions<MarkRecord, Cached = MarkRecord> = {
  /** Names what is marked: its id. */
  target: string;
  /** Begins the idempotency keys, as in "vocab-favorite". */
  keySession: string;
  /** In place of the usual keys, where the server wants others. */
  createKey?: () => string;
  /** Where the cache keeps the mark. */
  queryKey: QueryKey;
  /** For a mark within a larger answer, of which only the mark changes, and changes back. */
  part?: {
    read: (cached: Cached) => MarkRecord | undefined;
    put: (cached: Cached, record: MarkRecord) => Cached;
  };
  /** The record as it will be. There may be none yet. */
  withMark: (record: MarkRecord | undefined, isMarked: boolean) => MarkRecord;
  write: (isMarked: boolean, request: MarkRequest) => Promise<MarkRecord>;
  /** Answers that tell of the mark too, such as the list of favourites. */
  refreshes?: QueryKey[];
  /** For a failure without words of its own. Without this text, failures go the way of all others. */
  failureMessage?: string;
  onSuccess?: (record: MarkRecord, isMarked: boolean) => void;
  /** `previous` is shown again; without one the server is asked. */
  onFailure?: (failure: Error, previous: MarkRecord | undefined) => void;
};

export type MarkRequest = SignedInLearner & { idempotencyKey: string };

/** All that was true at the press: a learner may move on before the answer comes. */
type Change<MarkRecord, Cached> = {
  isMarked: boolean;
  learner: SignedInLearner;
  mark: OptimisticMarkOptions<MarkRecord, Cached>;
};

/**
 * A mark that changes at once, and back if that fails: `change(!isSaved)` where the learner sees `isSaved`.
 * Presses during a change are dropped. A guest is led to the sign-in card.
 */
export function useOptimisticMark<MarkRecord, Cached = MarkRecord>(
  options: OptimisticMarkOptions<MarkRecord, Cached>,
): { isChanging: boolean; change: (isMarked: boolean) => void } {
  const router = useAppRouter();
  const asker = useAsker();
  const { showToast } = useAppToast();
  const queryClient = useQueryClient();
  const [idempotencyKeys] = useState(() =>
    createRetryableIdempotencyKeySession(options.keySession, options.createKey),
  );

  const { mutateAsync } = useMutation({
    meta: { suppressGlobalError: options.failureMessage !== undefined },
    mutationFn: ({ mark, isMarked, learner }: Change<MarkRecord, Cached>) => {
      const idempotencyKey = idempotencyKeys.getOrCreate(nameWrite(mark.target, isMarked));
      return mark.write(isMarked, { ...learner, idempotencyKey });
    },
    async onMutate({ mark, isMarked }) {
      // Its answer would be older than the press.
      await queryClient.cancelQueries({ queryKey: mark.queryKey, exact: true });
      const previous = readRecord(queryClient, mark);
      putRecord(queryClient, mark, mark.withMark(previous, isMarked));
      return previous;
    },
    onSuccess(record, { mark, isMarked }) {
      // The opposite write's key goes too: after this one it would be a new write, not a repetition.
      idempotencyKeys.complete(nameWrite(mark.target, true));
      idempotencyKeys.complete(nameWrite(mark.target, false));
      putRecord(queryClient, mark, record);
      for (const queryKey of mark.refreshes ?? []) void queryClient.invalidateQueries({ queryKey });
      mark.onSuccess?.(record, isMarked);
    },
    onError(failure, { mark }, previous) {
      if (previous !== undefined) putRecord(queryClient, mark, previous);
      else void queryClient.resetQueries({ queryKey: mark.queryKey, exact: true });
      mark.onFailure?.(failure, previous);
      if (mark.failureMessage === undefined || isToldElsewhere(failure)) return;
      showToast(readLearnerMessage(failure) || mark.failureMessage, { tone: 'error' });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(mutateAsync);

  const change = useOnceSessionKnown((isMarked: boolean) => {
    if (!asker.accessToken) return router.push('/profile');
    void mutate({ mark: options, isMarked, learner: asker });
  });
  return { isChanging: isPending, change };
}

const nameWrite = (target: string, isMarked: boolean) => `${target}:${isMarked ? 'save' : 'remove'}`;

function readRecord<MarkRecord, Cached>(
  queryClient: QueryClient,
  { queryKey, part }: OptimisticMarkOptions<MarkRecord, Cached>,
): MarkRecord | undefined {
  if (!part) return queryClient.getQueryData<MarkRecord>(queryKey);
  const cached = queryClient.getQueryData<Cached>(queryKey);
  return cached === undefined ? undefined : part.read(cached);
}

function putRecord<MarkRecord, Cached>(
  queryClient: QueryClient,
  { queryKey, part }: OptimisticMarkOptions<MarkRecord, Cached>,
  record: MarkRecord,
): void {
  if (!part) queryClient.setQueryData(queryKey, record);
  else queryClient.setQueryData<Cached>(queryKey, (cached) => cached && part.put(cached, record));
}
