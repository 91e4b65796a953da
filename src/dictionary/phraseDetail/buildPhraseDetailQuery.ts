import { queryOptions } from '@tanstack/react-query';

import { getDictionaryPhraseDetail } from '../dictionaryApi';

export function buildPhraseDetailQuery(phraseStableKey: string) {
  return queryOptions({
    queryKey: ['dictionary', 'phrase', 'detail', phraseStableKey],
    queryFn: ({ signal }) => getDictionaryPhraseDetail(phraseStableKey, signal),
    enabled: phraseStableKey !== '',
  });
}
