import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { classifyDictionarySearchIntent, dictionarySearchModeForIntent } from './dictionarySearchIntent';
import {
  buildOfflineChineseQuery,
  buildOfflineWordQuery,
  buildServerSearchQuery,
} from './dictionarySearchQueries';
import { selectDictionarySearchSource } from './dictionarySearchSource';
import { resolveDictionarySearchView, type DictionarySearchView } from './dictionarySearchView';
import { getLocalPrefixSearchResult, type CachedDictionarySearchResponse } from './narrowDictionarySearch';
import { isSameRussianQuery } from '../russianQuery';

/** Looks `query` up, on the device first. `text` is what the field holds by now. */
export function useDictionarySearch(
  text: string,
  query: string,
): { view: DictionarySearchView; askServerAgain: () => void } {
  const client = useQueryClient();
  const intent = classifyDictionarySearchIntent(query);
  const mode = dictionarySearchModeForIntent(intent);
  const [lastReply, setLastReply] = useState<CachedDictionarySearchResponse>();

  const offlineWord = useQuery({ ...buildOfflineWordQuery(intent.query), enabled: mode === 'word' });
  const offlineChinese = useQuery({ ...buildOfflineChineseQuery(intent.query), enabled: mode === 'chinese' });
  const sources = {
    intent,
    localWordResult: offlineWord.data,
    localChineseResult: offlineChinese.data,
    localLoading: offlineWord.isLoading || offlineChinese.isLoading,
    cachedRemoteData: getLocalPrefixSearchResult(lastReply, intent.query, mode),
  };

  const serverSearch = buildServerSearchQuery(intent.query, mode);
  const server = useQuery({
    ...serverSearch,
    enabled: selectDictionarySearchSource(sources).shouldQueryDictionary,
    // What the device has found stands without the server.
    meta: { ...serverSearch.meta, suppressGlobalError: offlineWord.data?.status === 'hit' },
  });
  const isAnswered = isSameRussianQuery(server.data?.query.normalize('NFKC'), intent.query.normalize('NFKC'));
  const reply = isAnswered ? server.data : undefined;
  // Kept after the next letter, which it may answer as well.
  if (reply && reply !== lastReply?.response && (mode === 'word' || mode === 'phrase')) {
    setLastReply({ mode, response: reply });
  }

  const view = resolveDictionarySearchView({
    text,
    isTyping: text !== query,
    decision: selectDictionarySearchSource({ ...sources, remoteDictionaryData: reply }),
    server: describeServer(server),
  });
  return { view, askServerAgain: () => void client.resetQueries({ queryKey: serverSearch.queryKey }) };
}

function describeServer({ isLoading, isPaused, isError }: ReturnType<typeof useQuery>) {
  // While the server is out of reach the search waits, and goes on by itself.
  if (isLoading || isPaused) return 'asking';
  return isError ? 'failed' : 'idle';
}
