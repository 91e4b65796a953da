import { useState } from 'react';
import {
  getDictionarySearchHistory,
  saveDictionarySearchHistoryItem,
  type DictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';

/** What the learner has opened before. A history that can't be read or written costs nothing else. */
export function useDictionarySearchHistory() {
  const [items, setItems] = useState<DictionarySearchHistoryItem[]>([]);
  return {
    items,
    load: () => void getDictionarySearchHistory().then(setItems, () => setItems([])),
    save: (item: DictionarySearchHistoryItem) =>
      void saveDictionarySearchHistoryItem(item).then(setItems, () => {}),
  };
}
