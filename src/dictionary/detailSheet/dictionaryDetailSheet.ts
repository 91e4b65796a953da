import { createContext, use } from 'react';

import type { DictionaryGenerationSource } from '../dictionaryRecords';
import type { DictionaryDetailRouteParams } from '../dictionaryDetailParams';

/** A word or phrase that the sheet can show. */
export type DictionaryDetailTarget = {
  /** As it is written. */
  q: string;
  /** A word, unless it says otherwise. */
  entryType?: 'word' | 'phrase';
  /** What the learner chooses by, where there are several. */
  label?: string;
  wordStableKey?: string;
  phraseStableKey?: string;
  /** Where it comes from. An entry without a key is then made when the dictionary lacks it. */
  generationSource?: DictionaryGenerationSource;
};

/** What a screen asks the sheet for: one entry, or several of which the learner chooses one. */
export type DictionaryDetailRequest = Partial<Omit<DictionaryDetailTarget, 'label'>> & {
  /** A single one stands in place of the request's own entry. */
  targets?: DictionaryDetailTarget[];
  /** Tell several headwords apart that are written alike. */
  detailParams?: Partial<Omit<DictionaryDetailRouteParams, 'q' | 'wordStableKey'>>;
  /** On, unless it is switched off. */
  enableAiExplanation?: boolean;
  /** Keeps the screen's own controls at the lower edge in sight. */
  contentBottomPadding?: number;
  /** The sheet's height in percent of the window. */
  sheetSnapPoint?: number;
  /** Told each time an entry of this request is shown: screens pause their own sound. */
  onOpenDetail?: (target: DictionaryDetailTarget) => void | Promise<void>;
  /** Told once, when the request is over. */
  onCloseDetail?: () => void;
};

export type DictionaryDetailSheet = {
  openDictionaryDetail: (request: DictionaryDetailRequest) => void;
  closeDictionaryDetail: () => void;
};

export const DictionaryDetailSheetContext = createContext<DictionaryDetailSheet | null>(null);

/** The sheet that shows a word or a phrase over any screen. */
export function useDictionaryDetailSheet(): DictionaryDetailSheet {
  const sheet = use(DictionaryDetailSheetContext);
  if (!sheet) throw new Error('useDictionaryDetailSheet must be used inside DictionaryDetailSheetProvider');
  return sheet;
}
