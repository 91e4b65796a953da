import { dictionaryQueryKeys, fetchUserPhraseVocabEntries, fetchUserVocabEntries } from '@/dictionary';
import { useAsker } from '@/session/asker';
import { type PagedFetchPageRequest, usePagedInfiniteQuery } from '@/ui/lists/usePagedInfiniteQuery';
import type { MyVocabEntry, MyVocabKind, MyVocabSort } from './myVocabLists';
import { fetchWordbookFavoriteItems } from './vocabLearningApi';
import { vocabQueryKeys } from './vocabQueries';

const PAGE_SIZE = 20;
const STALE_AFTER_MS = 30_000;

/** The chosen list, and what is loaded of all three. The lists of phrases and favourites wait until they are chosen. */
export function useMyVocabEntries(kind: MyVocabKind, sort: MyVocabSort) {
  const { userId, accessToken } = useAsker();
  const shared = { pageSize: PAGE_SIZE, staleTime: STALE_AFTER_MS };
  const askAs =
    <Page>(fetchPage: (token: string, request: PagedFetchPageRequest) => Promise<Page>) =>
    (request: PagedFetchPageRequest) => {
      if (!accessToken) throw new Error('missing-auth');
      return fetchPage(accessToken, request);
    };

  const words = usePagedInfiniteQuery({
    ...shared,
    queryKey: [...dictionaryQueryKeys.vocabEntries('word', userId), sort],
    fetchPage: askAs((token, request) => fetchUserVocabEntries(token, { ...request, sort })),
    enabled: accessToken !== null,
  });
  const phrases = usePagedInfiniteQuery({
    ...shared,
    queryKey: dictionaryQueryKeys.vocabEntries('phrase', userId),
    fetchPage: askAs(fetchUserPhraseVocabEntries),
    enabled: accessToken !== null && kind === 'phrase',
  });
  const favorites = usePagedInfiniteQuery({
    ...shared,
    queryKey: vocabQueryKeys.favorites(userId),
    fetchPage: askAs(fetchWordbookFavoriteItems),
    enabled: accessToken !== null && kind === 'wordbook',
  });

  const entries: Record<MyVocabKind, MyVocabEntry[]> = {
    dictionary: words.items.map((item) => ({ kind: 'dictionary', item })),
    phrase: phrases.items.map((item) => ({ kind: 'phrase', item })),
    wordbook: favorites.items.map((item) => ({ kind: 'wordbook', item })),
  };
  return {
    list: { dictionary: words, phrase: phrases, wordbook: favorites }[kind],
    entries: entries[kind],
    allEntries: Object.values(entries).flat(),
  };
}
