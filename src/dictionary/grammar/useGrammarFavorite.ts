import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useAppRouter } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import { useSingleFlightMutationAction } from '@/ui/useSingleFlight';
import { removeGrammarGuideFavorite, saveGrammarGuideFavorite } from './grammarGuideApi';
import { grammarGuideQueryKeys } from './grammarGuideQueries';
import type { GrammarGuidePoint } from './grammarGuideRecords';

/** Marks a point as a favourite, or takes the mark away. It changes once the server has told the point anew. */
export function useGrammarFavorite() {
  const router = useAppRouter();
  const queryClient = useQueryClient();
  const accessToken = useAppSelector(({ auth }) => auth.accessToken);
  const { mutateAsync } = useMutation({
    mutationFn: ({ id, isFavorite }: GrammarGuidePoint) =>
      isFavorite
        ? removeGrammarGuideFavorite(accessToken!, id, createRequestId('remove', id))
        : saveGrammarGuideFavorite(accessToken!, id, { idempotencyKey: createRequestId('save', id) }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: grammarGuideQueryKeys.all }),
  });
  const change = useSingleFlightMutationAction(mutateAsync);

  return {
    isChanging: change.isPending,
    toggle: (point: GrammarGuidePoint) => (accessToken ? void change.mutate(point) : router.push('/profile')),
  };
}

function createRequestId(action: 'save' | 'remove', pointId: string): string {
  return `grammar-guide-${action}-${pointId}-${Date.now()}`;
}
