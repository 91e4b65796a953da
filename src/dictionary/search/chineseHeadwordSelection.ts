import {
  buildDictionaryChineseSearchHistoryItem,
  type DictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';
import { getChineseLookupRoute, type ChineseLookupRoute } from './dictionaryDestinations';

export type ChineseHeadwordSelection = {
  historyItem: DictionarySearchHistoryItem;
  route: ChineseLookupRoute;
};

export function getChineseHeadwordSelection(
  headword: string,
  now = Date.now(),
): ChineseHeadwordSelection | undefined {
  const route = getChineseLookupRoute(headword);
  return route && { historyItem: buildDictionaryChineseSearchHistoryItem(route.params.q, now), route };
}
