import { removeRussianAccents } from '@/contracts';
import type { DictionarySearchMode } from '../dictionaryApi';
import type { DictionarySearchResponse, DictionaryWordMatch } from '../dictionaryRecords';
import { dictionarySearchModeForIntent, type DictionarySearchIntent } from './dictionarySearchIntent';
import type {
  LocalChineseHeadwordCandidate,
  LocalDictionarySearchResult,
} from '../offlineIndex/localDictionaryRecords';
import { isSameRussianQuery } from '../russianQuery';

export type DictionarySearchSourceInput = {
  intent: DictionarySearchIntent;
  /** Absent until the offline index has answered. */
  localWordResult?: LocalDictionarySearchResult;
  localChineseResult?: LocalDictionarySearchResult<LocalChineseHeadwordCandidate[]>;
  localLoading: boolean;
  /** An earlier answer of the server, narrowed to this query. */
  cachedRemoteData?: DictionarySearchResponse;
  remoteDictionaryData?: DictionarySearchResponse;
};

export type DictionarySearchSourceDecision = {
  mode: DictionarySearchMode | undefined;
  shouldSearchLocalWord: boolean;
  shouldSearchLocalChinese: boolean;
  resolution: 'idle' | 'local-pending' | 'remote-pending' | 'resolved';
  /** The server must be asked. */
  shouldQueryDictionary: boolean;
  dictionaryData?: DictionarySearchResponse;
  chineseCandidates?: LocalChineseHeadwordCandidate[];
};

/** Where the answer comes from: the offline index first; the server for what the index can't know. */
export function selectDictionarySearchSource(
  input: DictionarySearchSourceInput,
): DictionarySearchSourceDecision {
  const { intent, localLoading, localWordResult, localChineseResult } = input;
  const decide = (
    resolution: DictionarySearchSourceDecision['resolution'],
    answer: Partial<DictionarySearchSourceDecision> = {},
  ): DictionarySearchSourceDecision => ({
    mode: dictionarySearchModeForIntent(intent),
    shouldSearchLocalWord: intent.kind === 'russianWord',
    shouldSearchLocalChinese: intent.kind === 'chinese',
    resolution,
    shouldQueryDictionary: false,
    ...answer,
  });
  const askServer = () => {
    const dictionaryData = input.cachedRemoteData ?? input.remoteDictionaryData;
    return dictionaryData
      ? decide('resolved', { dictionaryData })
      : decide('remote-pending', { shouldQueryDictionary: true });
  };

  /** The index has no inflected forms: «мне» finds мнение there, «идёт» is taken for идея. The server knows them. */
  const completeOfflineWords = (dictionaryData: DictionarySearchResponse) => {
    const isTyped = (match: DictionaryWordMatch) => isWordOrForm(match, intent.query);
    if (dictionaryData.matches.some(isTyped)) return decide('resolved', { dictionaryData });
    const reply = input.cachedRemoteData ?? input.remoteDictionaryData;
    if (!reply) return decide('resolved', { dictionaryData, shouldQueryDictionary: true });
    const typed = reply.matches.filter(isTyped);
    // «книг» is a form of книга, and its beginning as well.
    const longer = dictionaryData.matches.filter(
      ({ matchedBy, entry }) =>
        matchedBy === 'lemma' && !typed.some((match) => match.entry.wordStableKey === entry.wordStableKey),
    );
    return decide('resolved', {
      dictionaryData: typed.length ? { ...dictionaryData, matches: [...typed, ...longer] } : dictionaryData,
    });
  };

  switch (intent.kind) {
    case 'empty':
      return decide('idle');
    case 'unsupported':
      return decide('resolved');
    case 'russianPhrase':
      return askServer();
    case 'russianWord':
      if (localLoading || !localWordResult) return decide('local-pending');
      return localWordResult.status === 'hit' ? completeOfflineWords(localWordResult.data) : askServer();
    case 'chinese':
      if (localLoading || !localChineseResult) return decide('local-pending');
      switch (localChineseResult.status) {
        case 'hit':
          return decide('resolved', { chineseCandidates: localChineseResult.data });
        // The index holds every Chinese headword, so the server knows no more.
        case 'miss':
        case 'unsupported':
          return decide('resolved');
        case 'unavailable':
        case 'error':
          return askServer();
      }
  }
}

function isWordOrForm({ entry, matchedText, matchedForms }: DictionaryWordMatch, query: string): boolean {
  return [entry.lemma, matchedText ?? '', ...matchedForms.map(({ surface }) => surface)].some((text) =>
    isSameRussianQuery(removeRussianAccents(text), query),
  );
}
