import { useEffect } from 'react';
import { AppState } from 'react-native';

import { areDatabasesHeldElsewhere, subscribeDatabasesHeldElsewhere } from '@/platform/storage/databaseClaim';
import { restoreKeptWork, saveKeptWork } from './keptWork';
import { KEPT_KEY, queryClient } from './queryClient';

/**
 * Phones that are short of memory end an application once its learner has left it. What pages have left for their next
 * visit, such as half an essay, is written to the device by then, and is there again at the next start.
 */
export function useKeptWork(): void {
  useEffect(() => {
    // Where the device can't keep it, it lasts as long as the application runs.
    const restore = () => restoreKeptWork().catch(() => {});
    const save = () => {
      if (!areDatabasesHeldElsewhere()) saveKeptWork().catch(() => {});
    };
    void restore();

    // An iPhone is "inactive" while it shows all open applications. Who closes this one there gives it no more time.
    const changes = AppState.addEventListener('change', (state) => {
      if (state !== 'active') save();
    });
    // What was submitted, or belonged to a learner who has signed out, leaves the device at once.
    const endRemovals = queryClient.getQueryCache().subscribe(({ type, query }) => {
      if (type === 'removed' && query.queryKey[0] === KEPT_KEY) save();
    });
    // A browser's tab that has waited for another takes over what the learner has gone on with there.
    const endWait = subscribeDatabasesHeldElsewhere(async () => {
      if (areDatabasesHeldElsewhere()) return queryClient.removeQueries({ queryKey: [KEPT_KEY] });
      await restore();
      // Its page was opened before that, and has to begin anew to find it.
      void queryClient.resetQueries({ predicate: ({ queryKey }) => queryKey[0] !== KEPT_KEY });
    });
    return () => {
      changes.remove();
      endRemovals();
      endWait();
    };
  }, []);
}
