import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { refetchQuietly } from '@/session/queryClient';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { useSingleFlightMutationAction } from '@/ui/writes/useSingleFlight';
import { removeGrammarGuideFavorite, saveGrammarGuideFavorite } from './grammarGuideApi';
import { grammarGuideQueryKeys } from './grammarGuideQueries';
import type { GrammarGuidePoint } from './grammarGuideRecords';

type Change = { accessToken: string } & Pick<GrammarGuidePoint, 'id' | 'isFavorite'>;

/** Marks a point as a favourite, or takes the mark away. It changes once the server has told the point anew. */
export function useGrammarFavorite() {
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const { accessToken } = useAsker();
  const { mutateAsync } = useMutation({
    mutationFn: ({ accessToken, id, isFavorite }: Change) =>
      isFavorite
        ? removeGrammarGuideFavorite(accessToken, id, createRequestId('remove', id))
        : saveGrammarGuideFavorite(accessToken, id, { idempotencyKey: createRequestId('save', id) }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: grammarGuideQueryKeys.all }),
    onError: () => refetchQuietly(queryClient, grammarGuideQueryKeys.all),
  });
  const change = useSingleFlightMutationAction(mutateAsync);

  const toggle = useOnceSessionKnown(({ id, isFavorite }: GrammarGuidePoint) =>
    accessToken ? void change.mutate({ accessToken, id, isFavorite }) : router.push('/profile'),
  );
  return { isChanging: change.isPending, toggle };
}

function createRequestId(action: 'save' | 'remove', pointId: string): string {
  return `grammar-guide-${action}-${pointId}-${Date.now()}`;
}
