import { shallowEqual } from 'react-redux';
import { useAppSelector } from './sessionStore';

/** Sends requests in a learner's name. Query keys name the learner by the id. */
export type SignedInLearner = { userId: string; accessToken: string };

/**
 * Who is asking: a learner, or a guest, who has no token. Asking for the token tells the two apart:
 *
 * ```ts
 * queryFn: asker.accessToken ? ({ signal }) => fetchWordbooks(asker.accessToken, signal) : skipToken
 * ```
 */
export type Asker = SignedInLearner | { userId: string; accessToken: null };

/** Stays the same record until somebody signs in or out. */
export function useAsker(): Asker {
  return useAppSelector(
    ({ auth }): Asker => ({ userId: auth.user?.id ?? 'guest', accessToken: auth.accessToken }),
    shallowEqual,
  );
}
