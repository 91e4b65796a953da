import type { PropsWithChildren } from 'react';

import { useAppRouter } from '@/platform/router';
import { type DictionaryDetailSheet, DictionaryDetailSheetContext } from './dictionaryDetailSheet';

/** Shows a word to whoever asks for it: until there is a sheet, on its page. */
export function DictionaryDetailSheetProvider({ children }: PropsWithChildren) {
  const router = useAppRouter();
  const sheet: DictionaryDetailSheet = {
    openDictionaryDetail: ({ q = '', wordStableKey = '', detailParams }) =>
      router.push({ pathname: '/dictionary-detail', params: { ...detailParams, q, wordStableKey } }),
    closeDictionaryDetail: () => {},
  };
  return <DictionaryDetailSheetContext value={sheet}>{children}</DictionaryDetailSheetContext>;
}
