/*
 * Joins the cached vocabulary status of one entry with an optimistic write, and returns what a
 * button needs: the mark, whether to wait, and the action.
 */
import { useQuery } from '@tanstack/react-query';

import { useAsker } from '@/session/asker';
import { useAppSelector } from '@/session/sessionStore';
import { useOptimisticMark } from '@/ui/writes/useOptimisticMark';
import { dictionaryQueryKeys } from '../dictionaryQueryKeys';
import type { DictionaryVocabStatus, EntryKind } from '../dictionaryRecords';
import { buildVocabStatusQuery, vocabBooks } from './dictionaryVocabQueries';

export type VocabToggle = { isSaved: boolean; isBusy: boolean; toggle: () => void };

/** Puts an entry into the vocabulary book, or takes it out. */
export function useVocabToggle(book: EntryKind, stableKey: string): VocabToggle {
  const { save, remove, keySession, failureMessage } = vocabBooks[book];
  const asker = useAsker();
  const isAskerKnown = useAppSelector(({ auth }) => auth.hydrated);
  const status = useQuery(buildVocabStatusQuery(book, asker, stableKey));
  // A status that hasn't arrived, or that was never asked for, reads as not saved.
  const isSaved = status.data?.saved ?? false;

  const { isChanging, change } = useOptimisticMark<DictionaryVocabStatus>({
    target: stableKey,
    keySession,
    queryKey: dictionaryQueryKeys.vocabStatus(book, asker.userId, stableKey),
    // Both fields change together, so the cached status never says saved: true beside 'removed'.
    withMark: (previous, saved) => ({ ...previous, saved, status: saved ? 'saved' : 'removed' }),
    write: (saved, { accessToken, idempotencyKey }) =>
      (saved ? save : remove)(accessToken, stableKey, idempotencyKey),
    refreshes: [dictionaryQueryKeys.vocabEntries(book, asker.userId)],
    failureMessage,
  });

  // isLoading needs a fetch under way, so a query skipped for want of a token doesn't keep the
  // button busy.
  return {
    isSaved,
    isBusy: !isAskerKnown || status.isLoading || isChanging,
    toggle() {
      // Asks for the opposite of the mark now shown; an empty key writes nothing.
      if (stableKey) change(!isSaved);
    },
  };
}
