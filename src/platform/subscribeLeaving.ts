import { AppState } from 'react-native';

/** Tells when the learner leaves the application: for another one, or with a locked phone. Returns the end of it. */
export function subscribeLeaving(onLeave: () => void): () => void {
  const changes = AppState.addEventListener('change', (state) => {
    if (state === 'background') onLeave();
  });
  return () => changes.remove();
}
