import type { QueryKey } from '@tanstack/react-query';
import { useEffect } from 'react';

import { createSerialQueue } from '@/platform/serialQueue';
import { areDatabasesHeldElsewhere, subscribeDatabasesHeldElsewhere } from '@/platform/storage/databaseClaim';
import { subscribeLeaving } from '@/platform/subscribeLeaving';
import { createPreference } from '@/storage/createPreference';
import { KEPT_KEY, queryClient } from './queryClient';

const keptWork = createPreference({
  getKey: (_device: object) => 'brisvanel:kept-work',
  parse: (text) => JSON.parse(text) as [QueryKey, unknown][],
  format: JSON.stringify,
});

/**
 * Phones that are short of memory end an application once its learner has left it. What pages have left for their next
 * visit, such as half an essay, is written to the device by then, and is there again at the next start.
 */
export function useKeptWork(): void {
  useEffect(() => {
    const inTurn = createSerialQueue();
    const restore = async () => {
      const kept = (await keptWork.read({})) ?? [];
      for (const [key, work] of kept) queryClient.setQueryData(key, (newer: unknown) => newer ?? work);
    };
    const save = () => keptWork.save({}, queryClient.getQueriesData({ queryKey: [KEPT_KEY] }));
    // Where the device can't keep it, it lasts as long as the application runs.
    const keep = () => {
      if (!areDatabasesHeldElsewhere()) inTurn(save).catch(() => {});
    };
    inTurn(restore).catch(() => {});

    // A browser's tab that has waited for another takes over what the learner has gone on with there.
    const endWait = subscribeDatabasesHeldElsewhere(() => {
      if (areDatabasesHeldElsewhere()) queryClient.removeQueries({ queryKey: [KEPT_KEY] });
      else inTurn(restore).catch(() => {});
    });
    const endWatch = subscribeLeaving(keep);
    // What was submitted, or belonged to a learner who has signed out, leaves the device at once.
    const endRemovals = queryClient.getQueryCache().subscribe(({ type, query }) => {
      if (type === 'removed' && query.queryKey[0] === KEPT_KEY) keep();
    });
    return () => {
      endWait();
      endWatch();
      endRemovals();
    };
  }, []);
}
