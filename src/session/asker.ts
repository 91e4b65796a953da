import { shallowEqual } from 'react-redux';
import { UNKNOWN_ASKER_ID } from './queryClient';
import { useAppSelector } from './sessionStore';

/** Sends requests in a learner's name. Query keys name the learner by the id. */
export type SignedInLearner = { userId: string; accessToken: string };

/**
 * Who is asking: a learner; a guest, whose token is null; or nobody can say yet, while the stored session is being
 * restored, and there is no token.
 *
 * What only learners have asks for the token. It waits until one is there, and `accessToken === null` tells that
 * none will come:
 *
 * ```ts
 * queryFn: asker.accessToken ? ({ signal }) => fetchWordbooks(asker.accessToken, signal) : skipToken
 * ```
 *
 * What guests may ask too needs no more than the id in its key: the query cache asks nothing for an unknown one.
 */
export type Asker = SignedInLearner | typeof GUEST | typeof UNKNOWN_ASKER;

/** Null for a guest, undefined while nobody can say. */
export type AskerToken = Asker['accessToken'];

const GUEST = { userId: 'guest', accessToken: null } as const;
const UNKNOWN_ASKER = { userId: UNKNOWN_ASKER_ID, accessToken: undefined } as const;

/** Stays the same record until somebody signs in or out. */
export function useAsker(): Asker {
  return useAppSelector(({ auth }): Asker => {
    if (!auth.hydrated) return UNKNOWN_ASKER;
    if (auth.accessToken === null) return GUEST;
    return { userId: auth.user?.id ?? GUEST.userId, accessToken: auth.accessToken };
  }, shallowEqual);
}
