import { useEffect, useState } from 'react';
import { appleAuth } from '@/platform/appleAuth';
import { createRandomId } from '@/platform/randomId';
import { wechatAuth } from '@/platform/wechatAuth';
import { loginWithInternalCode, socialAuthorizeApple, socialAuthorizeWechat } from '@/session/authActions';
import type { AuthRejection } from '@/session/authFailures';
import { useAppDispatch, useAppSelector } from '@/session/sessionStore';
import { useSingleFlightAction } from '@/ui/useSingleFlight';
import {
  explainAppleAuthorization,
  explainWechatAuthorization,
  socialAuthErrorMessage,
} from './socialSignIn';

export const INTERNAL_LOGIN_CODE_LENGTH = 16;

export type SignIn = ReturnType<typeof useSignIn>;

/**
 * The three ways to sign in. The invitation field serves them all: 16 characters are a code that signs in
 * alone; anything else goes along with WeChat or Apple as an invitation.
 */
export function useSignIn() {
  const dispatch = useAppDispatch();
  const session = useAppSelector(({ auth }) => auth);
  const isWechatAvailable = useIsWechatAvailable(session.user === null);

  const [invitationText, setInvitationText] = useState('');
  const [hasAgreed, setHasAgreed] = useState(false);
  const [ownError, setOwnError] = useState<string | null>(null);
  const internalCode = useSignInWay('internal-code-login-');
  const wechat = useSignInWay('wechat-login-');
  const apple = useSignInWay('apple-login-');

  function requireTermsAgreement(agreed = hasAgreed): boolean {
    setOwnError(agreed ? null : '请先勾选同意隐私政策和用户协议。');
    return agreed;
  }

  function startInternalCodeLogin(text: string, agreed: boolean) {
    const code = text.trim();
    if (code.length !== INTERNAL_LOGIN_CODE_LENGTH) return;
    void internalCode.run(async () => {
      if (!requireTermsAgreement(agreed)) return;
      const { idempotencyKey } = internalCode;
      try {
        await dispatch(loginWithInternalCode({ code, idempotencyKey })).unwrap();
        internalCode.renewKey();
        // The code is as good as a password: whoever signs out must not leave it on the screen.
        setInvitationText('');
      } catch (rejection) {
        setOwnError((rejection as AuthRejection).message);
      }
    });
  }

  function startWechatLogin() {
    void wechat.run(async () => {
      if (!requireTermsAgreement()) return;
      const proof = await wechatAuth.authorize();
      if (proof.status !== 'authorized') return setOwnError(explainWechatAuthorization(proof));
      const { code } = proof;
      await finishSocially(wechat, (request) =>
        dispatch(socialAuthorizeWechat({ code, ...request })).unwrap(),
      );
    });
  }

  function startAppleLogin() {
    void apple.run(async () => {
      if (!requireTermsAgreement()) return;
      const result = await appleAuth.authorize();
      if (result.status !== 'authorized') return setOwnError(explainAppleAuthorization(result));
      const { status, ...proof } = result;
      await finishSocially(apple, (request) =>
        dispatch(socialAuthorizeApple({ ...proof, ...request })).unwrap(),
      );
    });
  }

  /** The server may answer without signing in; then the learner stays a guest, and nothing is shown. */
  async function finishSocially(
    { idempotencyKey, renewKey }: SignInWay,
    authorize: (request: { idempotencyKey: string; invitationCode?: string }) => Promise<unknown>,
  ) {
    try {
      await authorize({ idempotencyKey, invitationCode: invitationText.trim() || undefined });
      renewKey();
    } catch (rejection) {
      const { code, message } = rejection as AuthRejection;
      setOwnError(socialAuthErrorMessage(code, message));
    }
  }

  return {
    invitationText,
    hasAgreed,
    errorText: ownError ?? session.error,
    isWechatAvailable,
    isCheckingCode: internalCode.isPending,
    isAskingWechat: wechat.isPending,
    isAskingApple: apple.isPending,
    isBusy: session.loading || internalCode.isPending || wechat.isPending || apple.isPending,
    changeInvitationText(text: string) {
      setInvitationText(text);
      setOwnError(null);
      startInternalCodeLogin(text, hasAgreed);
    },
    toggleAgreement() {
      setHasAgreed(!hasAgreed);
      setOwnError(null);
      if (!hasAgreed) startInternalCodeLogin(invitationText, true);
    },
    startWechatLogin,
    startAppleLogin,
  };
}

type SignInWay = ReturnType<typeof useSignInWay>;

/** One attempt at a time. All attempts carry one key, until the server has completed one of them. */
function useSignInWay(keyPrefix: string) {
  const createKey = () => `${keyPrefix}${createRandomId()}`;
  const [idempotencyKey, setIdempotencyKey] = useState(createKey);
  const { isPending, run } = useSingleFlightAction();
  return { idempotencyKey, renewKey: () => setIdempotencyKey(createKey()), isPending, run };
}

/** Asked whenever the sign-in card shows anew; until the answer comes, WeChat counts as there. */
function useIsWechatAvailable(isSignedOut: boolean): boolean {
  const [isAvailable, setIsAvailable] = useState(true);
  useEffect(() => {
    if (!isSignedOut) return;
    wechatAuth.isAvailable().then(setIsAvailable, () => setIsAvailable(false));
  }, [isSignedOut]);
  return isAvailable;
}
