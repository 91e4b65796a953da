import { loginWithInternalCode } from '@/session/authActions';
import { sessionExpired } from '@/session/authSlice';
import { store } from '@/session/sessionStore';

/** Puts a learner, or a guest, into the session store, as if they had been there all the time. */
export function beLearner(accessToken = 'token', id = 'learner'): void {
  const user = { id } as never;
  store.dispatch(loginWithInternalCode.fulfilled({ accessToken, user }, '', {} as never));
}

export function beGuest(): void {
  store.dispatch(sessionExpired());
}
