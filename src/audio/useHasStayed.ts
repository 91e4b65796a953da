import { useCallback, useEffect, useRef } from 'react';
import { useAppFocusEffect, useIsScreenInFront } from '@/platform/router';
import { subscribeLeaving } from '@/platform/subscribeLeaving';

/**
 * For sound that begins unasked once it has been fetched: tells whether the learner has been here ever since its
 * subject came up. Who comes back finds silence, and a button.
 */
export function useHasStayed(subject: string | undefined): () => boolean {
  const hasLeft = useRef(false);
  const leave = useCallback(() => {
    hasLeft.current = true;
  }, []);
  useEffect(() => {
    hasLeft.current = false;
    return subscribeLeaving(leave);
  }, [subject, leave]);
  const isInFront = useIsScreenInFront();
  useAppFocusEffect(
    useCallback(
      () => () => {
        if (!isInFront()) leave(); // The effect also ends to begin anew.
      },
      [isInFront, leave],
    ),
  );
  return useCallback(() => !hasLeft.current, []);
}
