import { useEffect, useState, type ReactNode } from 'react';
import { DictionaryLoadingState } from '../DictionaryLoadingState';

const NOTICE_DELAY_MS = 1200;

/** Goes on waiting for a moment, in which what the notice says may cease to be true. */
export function DelayedNotice({ children }: { children: ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsDue(true), NOTICE_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isDue ? children : <DictionaryLoadingState />;
}
