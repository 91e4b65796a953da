import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useAsker } from '@/session/asker';
import { createIdempotencyKey } from '@/ui/idempotencyKeys';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { addActiveWordbook, removeActiveWordbook } from './vocabLearningApi';
import { vocabQueryKeys } from './vocabQueries';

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
  const { send, key, guestMessage } = WRITES[kind];
  const queryClient = useQueryClient();
  const { userId, accessToken } = useAsker();

  const writing = useMutation({
    meta: { failureMessage: '词书操作失败，请稍后重试。' },
    async mutationFn(collectionId: string) {
      if (!accessToken) throw new Error(guestMessage);
      return send(accessToken, { collectionId, idempotencyKey: createIdempotencyKey(key, collectionId) });
    },
    async onSuccess(activeWordbooks) {
      const queryKey = vocabQueryKeys.activeWordbooks(userId);
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData(queryKey, activeWordbooks);
      onDone?.();
    },
  });
  const { mutate, isPending } = useSingleFlightMutationAction(writing.mutateAsync);

  return {
    /** One at a time: a second press is dropped. */
    write: (collectionId: string) => void mutate(collectionId),
    isPending,
    /** The wordbook that is being put on the list or taken off. */
    pendingId: isPending ? writing.variables : undefined,
  };
}
