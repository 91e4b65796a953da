import { queryOptions } from '@tanstack/react-query';

import { getDictionaryPhraseDetail } from '../dictionaryApi';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';

export function buildPhraseDetailQuery(phraseStableKey: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.phrase(phraseStableKey),
    queryFn: ({ signal }) => getDictionaryPhraseDetail(phraseStableKey, signal),
    enabled: phraseStableKey !== '',
  });
}
