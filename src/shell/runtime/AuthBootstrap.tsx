import { useEffect, useRef } from 'react';
import { recoverPickedPicture } from '@/photo';
import { useAppPathname, useAppRouter } from '@/platform/router';
import { hydrateAuth } from '@/session/authActions';
import { retryPendingAccountDeletionLocalCleanup } from '@/session/deletedAccountCleanup';
import { subscribeAppError, subscribeAuthSessionExpired } from '@/session/eventChannels';
import { settleLeftDeletion } from '@/session/leftDeletion';
import { useAppDispatch, useAppSelector } from '@/session/sessionStore';
import { useAppToast } from '@/ui/layers/AppToast';
import { createSingleAlert } from './createSingleAlert';
import { resolveAuthRouteDecision } from './resolveAuthRouteDecision';

const SIGN_IN_PATH = '/profile';

/** Ties the session to what is on the screen. Draws nothing itself. */
export function AuthBootstrap() {
  useDeletedAccountCleanup();
  useSessionRestore();
  useSignInGuard();
  useSessionExpiryAlert();
  usePickedPictureRecovery();
  useAppErrorToast();
  return null;
}

function useDeletedAccountCleanup() {
  useEffect(() => {
    // What can't be removed now is tried again at the next start.
    retryPendingAccountDeletionLocalCleanup().catch(() => {});
    settleLeftDeletion().catch(() => {});
  }, []);
}

function useSessionRestore() {
  const dispatch = useAppDispatch();
  const isNeeded = useAppSelector(({ auth }) => !auth.hydrated && !auth.loading);
  useEffect(() => {
    if (isNeeded) void dispatch(hydrateAuth());
  }, [dispatch, isNeeded]);
}

/** Leads a guest from a screen that needs a learner to the sign-in card. */
function useSignInGuard() {
  const router = useAppRouter();
  const pathname = useAppPathname();
  const { accessToken, hydrated, loading } = useAppSelector(({ auth }) => auth);
  const leftPathname = useRef<string | null>(null);

  useEffect(() => {
    const decision = resolveAuthRouteDecision({ accessToken, hydrated, loading, pathname });
    if (decision !== 'redirect-to-login') {
      leftPathname.current = null;
    } else if (leftPathname.current !== pathname) {
      // The router needs a moment to leave; deciding again meanwhile must not replace twice.
      leftPathname.current = pathname;
      router.replace(SIGN_IN_PATH);
    }
  }, [accessToken, hydrated, loading, pathname, router]);
}

function useSessionExpiryAlert() {
  const router = useAppRouter();
  useEffect(() => {
    const showSingleAlert = createSingleAlert();
    return subscribeAuthSessionExpired(({ message, isDeviceCleared }) => {
      router.replace(SIGN_IN_PATH);
      if (isDeviceCleared) showSingleAlert('本机数据已清除', message, '知道了');
      else showSingleAlert('需要重新登录', message, '去登录');
    });
  }, [router]);
}

function usePickedPictureRecovery() {
  const router = useAppRouter();
  useEffect(() => {
    recoverPickedPicture().then(
      (path) => path && router.push(path),
      () => {},
    );
  }, [router]);
}

function useAppErrorToast() {
  const { showToast } = useAppToast();
  useEffect(() => subscribeAppError(({ message }) => showToast(message, { tone: 'error' })), [showToast]);
}
