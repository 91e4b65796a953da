import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useEffect } from 'react';
import { AppState } from 'react-native';

let lastTag = 0;

/** Keeps the screen from locking itself: with it, everything that plays falls silent. */
export function useScreenKeptAwake(isNeeded: boolean): void {
  useEffect(() => {
    if (!isNeeded) return;
    // One of its own each time: the end of the last one may come after the beginning of this one.
    const tag = `sound-${(lastTag += 1)}`;
    const keepAwake = () => activateKeepAwakeAsync(tag).catch(() => {}); // Not every browser can.
    let keeping = keepAwake();
    // A browser forgets it while its page is hidden.
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') keeping = keepAwake();
    });
    return () => {
      returning.remove();
      void keeping.then(() => deactivateKeepAwake(tag)).catch(() => {});
    };
  }, [isNeeded]);
}
