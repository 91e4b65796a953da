import { useState } from 'react';
import { appleAuth } from '@/platform/appleAuth';
import { createRandomId } from '@/platform/randomId';
import { useAppRouter } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { wechatAuth } from '@/platform/wechat/wechatAuth';
import { deleteAccountAuth } from '@/session/authActions';
import { MobileAuthApiError, reauthorizeAccountDeletion, type AccountDeletionProof } from '@/session/authApi';
import { clearAuthError } from '@/session/authSlice';
import type { AuthUser } from '@/session/authRecords';
import { readLearnerMessage } from '@/session/requestErrors';
import { useAppDispatch } from '@/session/sessionStore';
import { useSingleFlightAction, useSingleFlightGuard } from '@/ui/writes/useSingleFlight';

export type LinkedProvider = AuthUser['linkedAuthProviders'][number];

/** Deleting takes two steps: a fresh proof from WeChat or Apple earns a token, and the token deletes. */
export function useAccountDeletion(accessToken: string) {
  const dispatch = useAppDispatch();
  const router = useAppRouter();
  const reauthorization = useSingleFlightAction();
  const deletion = useSingleFlightGuard();
  // All requests of one visit belong to one deletion, however often they have to be repeated.
  const [idempotencyKey] = useState(() => `account-delete-${createRandomId()}`);
  const [deletionToken, setDeletionToken] = useState('');
  const [errorText, setErrorText] = useState('');

  const reauthorize = (provider: LinkedProvider) =>
    void reauthorization.run(async () => {
      setErrorText('');
      try {
        const proof = await requestProof(provider, idempotencyKey);
        if (!proof) return;
        const answer = await reauthorizeAccountDeletion(accessToken, proof);
        setDeletionToken(answer.deletionToken);
      } catch (failure) {
        setErrorText(explainFailedReauthorization(failure));
      }
    });

  const deleteAccount = () =>
    void deletion.run(async () => {
      setErrorText('');
      try {
        const request = { deletionToken, idempotencyKey };
        const { manualActions } = await dispatch(deleteAccountAuth(request)).unwrap();
        // The screen has gone with the session; the alert stays until it has been read.
        showAlert('账号已删除', describeDeletion(manualActions), [
          { text: '知道了', onPress: () => router.replace('/profile') },
        ]);
      } catch (rejection) {
        // Told here, and not again on the sign-in card.
        dispatch(clearAuthError());
        setErrorText(typeof rejection === 'string' ? rejection : '账号删除失败，请稍后重试。');
      }
    });

  return {
    errorText,
    clearError: () => setErrorText(''),
    isReauthorizing: reauthorization.isPending,
    isReauthorized: deletionToken !== '',
    reauthorize,
    deleteAccount,
  };
}

/** Nothing when the learner turned back. */
async function requestProof(
  provider: LinkedProvider,
  idempotencyKey: string,
): Promise<AccountDeletionProof | null> {
  if (provider === 'wechat') {
    const result = await wechatAuth.authorize();
    if (result.status === 'cancelled') return null;
    if (result.status !== 'authorized') throw new Error('微信授权失败，请重试。');
    return { provider, code: result.code, idempotencyKey };
  }
  const result = await appleAuth.authorize();
  if (result.status === 'cancelled') return null;
  if (result.status !== 'authorized') throw new Error('Apple 授权失败，请重试。');
  const { identityToken, authorizationCode, rawNonce } = result;
  return { provider, identityToken, authorizationCode, rawNonce, idempotencyKey };
}

function explainFailedReauthorization(failure: unknown): string {
  const code = failure instanceof MobileAuthApiError ? failure.code : undefined;
  if (code === 'account-deletion-social-identity-mismatch') return '授权账号与当前账号不一致。';
  return readLearnerMessage(failure) || '账号删除请求失败，请稍后重试。';
}

function describeDeletion(manualActions: string[]): string {
  const done = '账号和学习数据已删除。';
  return manualActions.includes('revoke_apple_access')
    ? `${done}如曾使用 Apple 登录，请在系统设置中手动停止使用 Apple ID。`
    : done;
}
