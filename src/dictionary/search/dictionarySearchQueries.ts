import { queryOptions } from '@tanstack/react-query';
import { searchGrammarEngineDictionary, type DictionarySearchMode } from '../dictionaryApi';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import {
  searchInstalledLocalChineseHeadwords,
  searchInstalledLocalDictionaryIndex,
} from '../offlineIndex/mobileDictionaryIndex';

/** The index is on the device: its look-ups run without a network, too. */
const ON_DEVICE = { networkMode: 'always', retry: false } as const;

export function buildOfflineWordQuery(query: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.offlineSearch('word', query),
    queryFn: () => searchInstalledLocalDictionaryIndex(query),
    ...ON_DEVICE,
  });
}

export function buildOfflineChineseQuery(query: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.offlineSearch('chinese', query),
    queryFn: () => searchInstalledLocalChineseHeadwords(query),
    ...ON_DEVICE,
  });
}

export function buildServerSearchQuery(query: string, intentMode: DictionarySearchMode | undefined) {
  // «Скажите, пожалуйста» counts as a word, but it is a phrase: without a mode the server looks for both.
  const mode = intentMode === 'word' && /\s/.test(query) ? undefined : intentMode;
  return queryOptions({
    queryKey: dictionaryQueryKeys.serverSearch(mode, query),
    queryFn: ({ signal }) => searchGrammarEngineDictionary(query, { mode, signal }),
    retry: false,
    meta: { isRepeated: true },
  });
}

/** One Chinese headword with all that the server's dictionary says of it. */
export function buildChineseLookupQuery(query: string) {
  return queryOptions({
    queryKey: dictionaryQueryKeys.chineseLookup(query),
    queryFn: ({ signal }) => searchGrammarEngineDictionary(query, { mode: 'chinese', signal }),
    retry: false,
  });
}
