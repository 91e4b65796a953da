import { useEffect, useEffectEvent } from 'react';
import { useScreenChange } from './router';
import { subscribeLeaving } from './subscribeLeaving';

/** Tells when the learner turns to another screen or application: what is still awaited must not begin after that. */
export function useLeaving(onLeave: () => void): void {
  useScreenChange(onLeave);
  const reportLeaving = useEffectEvent(onLeave);
  useEffect(() => subscribeLeaving(() => reportLeaving()), []);
}
