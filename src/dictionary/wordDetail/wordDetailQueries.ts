import { queryOptions } from '@tanstack/react-query';

import type { Asker } from '@/session/asker';
import { getGrammarEngineAiExplanation, getGrammarEngineDictionaryDetail } from '../dictionaryApi';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';

/** By its text, its key, or both; an empty one is not asked for. */
export function buildWordDetailQuery(q: string, wordStableKey: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.word(q, wordStableKey),
    queryFn: ({ signal }) => getGrammarEngineDictionaryDetail(q, { wordStableKey, signal }),
    enabled: Boolean(q || wordStableKey),
  });
}

const AI_EXPLANATION_STALE_AFTER_MS = 300_000;
const AI_EXPLANATION_POLL_INTERVAL_MS = 3_000;

/** Asked for again and again while the server is still writing it. */
export function buildAiExplanationQuery({ userId, accessToken }: Asker, wordStableKey: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.aiExplanation(userId, wordStableKey),
    queryFn: ({ signal }) => getGrammarEngineAiExplanation({ wordStableKey }, accessToken, signal),
    enabled: Boolean(accessToken && wordStableKey),
    staleTime: AI_EXPLANATION_STALE_AFTER_MS,
    refetchInterval: ({ state }) =>
      state.data?.status === 'processing' ? AI_EXPLANATION_POLL_INTERVAL_MS : false,
    meta: { isRepeated: true },
  });
}
