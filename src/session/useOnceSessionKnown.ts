import { useEffect, useRef } from 'react';
import { useAppSelector } from './sessionStore';

/**
 * Lets a press wait until it is known who is there: while the stored session is being read, a learner looks like a
 * guest and would be sent to sign in.
 */
export function useOnceSessionKnown<Arguments extends unknown[]>(
  act: (...args: Arguments) => unknown,
): (...args: Arguments) => void {
  const isKnown = useAppSelector(({ auth }) => auth.hydrated);
  const waiting = useRef<Arguments>(undefined);

  useEffect(() => {
    if (!isKnown || !waiting.current) return;
    const args = waiting.current;
    waiting.current = undefined;
    act(...args);
  });

  return (...args) => {
    if (isKnown) act(...args);
    else waiting.current = args;
  };
}
