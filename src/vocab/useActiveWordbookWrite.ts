import { useMutation, useQueryClient } from '@tanstack/react-query';

import { type Asker, useAsker } from '@/session/asker';
import { createIdempotencyKey } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { addActiveWordbook, fetchActiveWordbooks, removeActiveWordbook } from './vocabLearningApi';
import { vocabQueryKeys } from './vocabQueries';
import type { ActiveWordbooksResponse } from './vocabRecords';

const WRITES = {
  add: {
    send: addActiveWordbook,
    key: 'active-wordbook-add',
    guestMessage: '请先登录后再添加词书。',
  },
  remove: {
    send: removeActiveWordbook,
    key: 'active-wordbook-remove',
    guestMessage: '请先登录后再操作词书。',
  },
};

/** Puts a wordbook on the learner's list, or takes it off. Every screen that shows the list follows at once. */
export function useActiveWordbookWrite(kind: keyof typeof WRITES, onDone?: () => void) {
  const queryClient = useQueryClient();
  const currentAsker = useAsker();

  async function showList({ userId }: Asker, activeWordbooks: ActiveWordbooksResponse) {
    const queryKey = vocabQueryKeys.activeWordbooks(userId);
    await queryClient.cancelQueries({ queryKey });
    queryClient.setQueryData(queryKey, activeWordbooks);
  }

  const writing = useMutation({
    // Each answer is the whole list. One after another, the last to come is the newest.
    scope: { id: 'active-wordbooks' },
    meta: { failureMessage: '词书操作失败，请稍后重试。' },
    async mutationFn({ collectionId, asker }: { collectionId: string; asker: Asker }) {
      const { send, key, guestMessage } = WRITES[kind];
      if (!asker.accessToken) throw new Error(guestMessage);
      const idempotencyKey = createIdempotencyKey(key, collectionId);
      return send(asker.accessToken, { collectionId, idempotencyKey });
    },
    async onSuccess(activeWordbooks, { asker }) {
      await showList(asker, activeWordbooks);
      onDone?.();
    },
    async onError(_failure, { asker }) {
      // The server may have done it, though its answer is lost. If it doesn't say, the list stays as it is.
      const activeWordbooks = await fetchActiveWordbooks(asker.accessToken).catch(() => undefined);
      if (activeWordbooks) await showList(asker, activeWordbooks);
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(writing.mutateAsync);

  return {
    /** One at a time: a second press is dropped. */
    write: (collectionId: string) => void mutate({ collectionId, asker: currentAsker }),
    isPending,
    /** The wordbook that is being put on the list or taken off. */
    pendingId: isPending ? writing.variables?.collectionId : undefined,
  };
}
