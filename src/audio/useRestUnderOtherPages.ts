import { useCallback } from 'react';
import { useAppFocusEffect } from '@/platform/router';

/** Pauses a page's sound, also what is still loading, when another page lies over it, which has no button for it. */
export function useRestUnderOtherPages(pause: () => Promise<void>): void {
  // Made anew at a drawing, the effect would pause what plays.
  useAppFocusEffect(useCallback(() => () => void pause(), [pause]));
}
