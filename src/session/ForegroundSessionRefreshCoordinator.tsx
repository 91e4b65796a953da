import { useEffect } from 'react';
import { AppState } from 'react-native';
import { hydrateAuth } from './authActions';
import { queryClient } from './queryClient';
import { store, useAppSelector } from './sessionStore';

/** Every query about exam papers; they show progress that another device may have moved on. */
const EXAM_PAPERS_KEY = ['exam-papers'];

/** Draws nothing. Whenever a signed-in learner comes back to the application, asks the server how things stand. */
export function ForegroundSessionRefreshCoordinator() {
  const isSignedIn = useAppSelector(({ auth }) => Boolean(auth.accessToken && auth.user?.id));

  useEffect(() => {
    if (!isSignedIn) return;
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void refreshSession();
    });
    return () => subscription.remove();
  }, [isSignedIn]);

  return null;
}

async function refreshSession(): Promise<void> {
  await store.dispatch(hydrateAuth({ silent: true }));
  await queryClient.invalidateQueries({ queryKey: EXAM_PAPERS_KEY });
}
