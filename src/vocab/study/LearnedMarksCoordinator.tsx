import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useAsker } from '@/session/asker';
import { subscribeServerHealthy } from '@/session/eventChannels';
import { leaveMarks, repeatFailedMark, sendLearnedMark } from './learnedMarks';
import { readStoredMarks } from './storedMarks';

/**
 * Draws nothing. Saves the learned words that could not be saved when they were learned: those of an earlier run of the
 * application, and those that it could not take, once the server is well again.
 */
export function LearnedMarksCoordinator() {
  const client = useQueryClient();
  const asker = useAsker();

  useEffect(() => {
    if (!asker.accessToken) return;
    let isThere = true;
    void readStoredMarks(asker.userId).then((stored) => {
      if (!isThere) return;
      for (const mark of stored) {
        sendLearnedMark(client, { ...mark, learner: asker }, { suppressGlobalError: true });
      }
    });
    const unsubscribe = subscribeServerHealthy(() => repeatFailedMark(client, asker.userId));
    return () => {
      isThere = false;
      unsubscribe();
      leaveMarks(client, asker.userId);
    };
  }, [client, asker]);

  return null;
}
