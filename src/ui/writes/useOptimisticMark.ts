import { hashKey, type QueryClient, type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useAppRouter } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { refetchQuietly } from '@/session/queryClient';
import { isToldElsewhere, readLearnerMessage } from '@/session/requestErrors';
import { getCurrentSession } from '@/session/storedSession';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { useAppToast } from '../layers/AppToast';
import { createSessionKey, createWishKeys } from './idempotencyKeys';
import { useSingleFlightMutationAction } from './useSingleFlight';

/** `MarkRecord` is what the server says of the mark; `Cached` the cached answer that holds it, often the same. */
export type OptimisticMarkOptions<MarkRecord, Cached = MarkRecord> = {
  /** Names what is marked: its id. */
  target: string;
  /** Begins the idempotency keys, as in "vocab-favorite". */
  keySession: string | ((action: MarkAction, target: string) => string);
  /** In place of what usually follows, where the server wants something else. */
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
};

type MarkAction = 'save' | 'remove';

export type MarkRequest = SignedInLearner & { idempotencyKey: string };

/** All that was true at the press: a learner may move on before the answer comes. */
type Change<MarkRecord, Cached> = {
  isMarked: boolean;
  learner: SignedInLearner;
  session: number;
  mark: OptimisticMarkOptions<MarkRecord, Cached>;
};

/** The change that was made last to each mark, on whatever page. What came before it decides nothing any more. */
const latestChanges = new Map<string, unknown>();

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
  const [keys] = useState(() => {
    const { keySession, createKey = createSessionKey } = options;
    return createWishKeys((target, action) => {
      const name = typeof keySession === 'string' ? keySession : keySession(action as MarkAction, target);
      return `${name}:${createKey()}`;
    });
  });
  // The wishes of who was here before are not repeated.
  useEffect(() => keys.forget, [keys, asker.userId]);

  const { mutateAsync } = useMutation({
    meta: { suppressGlobalError: options.failureMessage !== undefined },
    mutationFn: ({ mark, isMarked, learner }: Change<MarkRecord, Cached>) =>
      keys.send(mark.target, isMarked ? 'save' : 'remove', (idempotencyKey) =>
        mark.write(isMarked, { ...learner, idempotencyKey }),
      ),
    // One write of a mark waits for the other, on whatever page, so that the server keeps the latest wish.
    scope: { id: nameMark(options) },
    async onMutate(change) {
      const { mark, isMarked } = change;
      latestChanges.set(nameMark(mark), change);
      // Its answer would be older than the press.
      await queryClient.cancelQueries({ queryKey: mark.queryKey, exact: true });
      const previous = readRecord(queryClient, mark);
      putRecord(queryClient, mark, mark.withMark(previous, isMarked));
      return previous;
    },
    onSuccess(record, change) {
      const { mark, isMarked } = change;
      if (endChange(change)) {
        putRecord(queryClient, mark, record);
        if (!saysTheSame(record, mark.withMark(record, isMarked))) refetchQuietly(queryClient, mark.queryKey);
      }
      for (const queryKey of mark.refreshes ?? []) void queryClient.invalidateQueries({ queryKey });
      mark.onSuccess?.(record, isMarked);
    },
    onError(failure, change, previous) {
      const { mark } = change;
      if (endChange(change)) {
        if (previous !== undefined) putRecord(queryClient, mark, previous);
        else queryClient.getQueryCache().find({ queryKey: mark.queryKey })?.reset();
        // The server may have carried it out, and only its answer was lost.
        refetchQuietly(queryClient, mark.queryKey);
      }
      const isTold = isToldElsewhere(failure) || change.session !== getCurrentSession();
      if (mark.failureMessage === undefined || isTold) return;
      showToast(readLearnerMessage(failure) || mark.failureMessage, { tone: 'error' });
    },
  });
  const { isPending, mutate } = useSingleFlightMutationAction(mutateAsync);

  const change = useOnceSessionKnown((isMarked: boolean) => {
    if (!asker.accessToken) return router.push('/profile');
    void mutate({ mark: options, isMarked, learner: asker, session: getCurrentSession() });
  });
  return { isChanging: isPending, change };
}

type AnyMark = Pick<OptimisticMarkOptions<never>, 'queryKey' | 'target'>;

const nameMark = ({ queryKey, target }: AnyMark) => hashKey([queryKey, target]);

/** Says whether the change was the latest one, so that its outcome is what the learner sees. */
function endChange(change: { mark: AnyMark }): boolean {
  const name = nameMark(change.mark);
  return latestChanges.get(name) === change && latestChanges.delete(name);
}

/** A record has its mark as a boolean, whatever that is called. */
function saysTheSame<MarkRecord>(record: MarkRecord, wanted: MarkRecord): boolean {
  const marks = Object.entries(wanted as object).filter(([, value]) => typeof value === 'boolean');
  return marks.every(([name, value]) => (record as Record<string, unknown>)[name] === value);
}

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
