import { subscribeToBackAction } from '@/platform/backAction';
import { useAppFocusEffect } from '@/platform/router';

/** The phone's back button closes what covers the page, not the page. Without an action it leaves the page. */
export function useBackAction(act: (() => void) | undefined): void {
  useAppFocusEffect(() => act && subscribeToBackAction(act));
}
