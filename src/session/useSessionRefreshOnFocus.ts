import { useAppFocusEffect } from '@/platform/router';
import { hydrateAuth } from './authActions';
import { useAppDispatch, useAppSelector } from './sessionStore';

/** Another device may have renamed the learner, or ended the session. */
export function useSessionRefreshOnFocus(): void {
  const dispatch = useAppDispatch();
  const accessToken = useAppSelector(({ auth }) => auth.accessToken);
  useAppFocusEffect(() => {
    if (accessToken) void dispatch(hydrateAuth({ silent: true }));
  });
}
