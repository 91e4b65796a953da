import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useAsker } from '@/session/asker';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import type { AiExplanationState } from './aiExplanation';
import { buildAiExplanationQuery } from './wordDetailQueries';

type AiExplanationOptions = {
  /** Off: the word is shown without one. */
  isEnabled: boolean;
  /** Empty until the word is known. */
  wordStableKey: string;
  /** What the word was asked for by: a finished explanation may add definitions to that answer. */
  q: string;
  requestedKey: string;
};

export function useAiExplanation({
  isEnabled,
  wordStableKey,
  q,
  requestedKey,
}: AiExplanationOptions): AiExplanationState {
  const queryClient = useQueryClient();
  const asker = useAsker();
  const canAsk = Boolean(isEnabled && asker.accessToken && wordStableKey);
  const { data, isError, isLoading } = useQuery({
    ...buildAiExplanationQuery(asker, wordStableKey),
    enabled: canAsk,
  });

  const isCompleted = canAsk && data?.status === 'completed';
  useEffect(() => {
    if (!isCompleted) return;
    const queryKey = dictionaryQueryKeys.word(q, requestedKey);
    void queryClient.invalidateQueries({ queryKey, exact: true });
  }, [isCompleted, q, requestedKey, queryClient]);

  if (!isEnabled) return { status: 'completed' };
  if (asker.accessToken === undefined) return { status: 'loading' };
  if (asker.accessToken === null) return { status: 'unavailable', reason: '登录后可查看更多解释。' };
  if (!wordStableKey) return { status: 'unavailable', reason: '当前词条暂时无法加载更多解释。' };
  // A failed poll says so, and the polls go on.
  if (data && !(isError && data.status === 'processing')) return data;
  return { status: isError ? 'unreadable' : isLoading ? 'loading' : 'processing' };
}
