import { useCallback, useEffect, useRef } from 'react';
import { useAppFocusEffect, useIsScreenInFront } from '@/platform/router';
import { subscribeLeaving } from '@/platform/subscribeLeaving';

/**
 * For sound that begins unasked once it has been fetched: tells whether the learner has been here ever since its
 * subject came up. Who comes back finds silence, and a button.
 */
export function useHasStayed(subject: string | undefined): () => boolean {
  const hasLeft = useRef(false);
  const isInFront = useIsScreenInFront();
  useEffect(() => {
    hasLeft.current = false;
    return subscribeLeaving(() => {
      hasLeft.current = true;
    });
  }, [subject]);
  useAppFocusEffect(() => () => {
    if (!isInFront()) hasLeft.current = true; // The effect also ends to begin anew.
  });
  return useCallback(() => !hasLeft.current, []);
}
