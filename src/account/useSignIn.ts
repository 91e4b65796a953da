import { useEffect, useState } from 'react';
import { appleAuth } from '@/platform/appleAuth';
import { createRandomId } from '@/platform/randomId';
import { wechatAuth } from '@/platform/wechat/wechatAuth';
import { loginWithInternalCode, socialAuthorizeApple, socialAuthorizeWechat } from '@/session/authActions';
import type { SocialSignInResult } from '@/session/authRecords';
import type { AuthRejection } from '@/session/authFailures';
import { clearAuthError } from '@/session/authSlice';
import { useAppDispatch, useAppSelector } from '@/session/sessionStore';
import { isSessionOver } from '@/session/storedSession';
import { createWishKeys } from '@/ui/writes/idempotencyKeys';
import { useSingleFlightAction } from '@/ui/writes/useSingleFlight';
import {
  explainAppleAuthorization,
  explainWechatAuthorization,
  socialAuthErrorMessage,
} from './socialSignIn';

const INTERNAL_LOGIN_CODE_LENGTH = 16;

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
    clearError();
    if (!agreed) setOwnError('请先勾选同意隐私政策和用户协议。');
    return agreed;
  }

  function startInternalCodeLogin(text: string, agreed: boolean) {
    const code = text.trim();
    if (code.length !== INTERNAL_LOGIN_CODE_LENGTH) return;
    void internalCode.run(async () => {
      if (!requireTermsAgreement(agreed)) return;
      try {
        await internalCode.send(code, (idempotencyKey) =>
          dispatch(loginWithInternalCode({ code, idempotencyKey })).unwrap(),
        );
        forgetLearner();
      } catch (rejection) {
        explainFailure(rejection, ({ message }) => message);
      }
    });
  }

  function startWechatLogin() {
    void wechat.run(async () => {
      if (!requireTermsAgreement()) return;
      const proof = await wechatAuth.authorize();
      if (proof.status !== 'authorized') return setOwnError(explainWechatAuthorization(proof));
      const { code } = proof;
      await finishSocially((invitationCode) =>
        wechat.send(code, (idempotencyKey) =>
          dispatch(socialAuthorizeWechat({ code, idempotencyKey, invitationCode })).unwrap(),
        ),
      );
    });
  }

  function startAppleLogin() {
    void apple.run(async () => {
      if (!requireTermsAgreement()) return;
      const result = await appleAuth.authorize();
      if (result.status !== 'authorized') return setOwnError(explainAppleAuthorization(result));
      const { status, ...proof } = result;
      await finishSocially((invitationCode) =>
        apple.send(proof.identityToken, (idempotencyKey) =>
          dispatch(socialAuthorizeApple({ ...proof, idempotencyKey, invitationCode })).unwrap(),
        ),
      );
    });
  }

  /** The server may answer without signing in; then the learner stays a guest, and nothing is shown. */
  async function finishSocially(authorize: (invitationCode?: string) => Promise<SocialSignInResult>) {
    try {
      const { status } = await authorize(invitationText.trim() || undefined);
      if (status === 'authenticated') forgetLearner();
    } catch (rejection) {
      explainFailure(rejection, ({ code, message }) => socialAuthErrorMessage(code, message));
    }
  }

  /** A code is as good as a password, an invitation good for one learner, and nobody agrees for the next one. */
  function forgetLearner() {
    setInvitationText('');
    setHasAgreed(false);
  }

  /** Says nothing when another learner has signed in meanwhile. */
  function explainFailure(rejection: unknown, explain: (rejection: AuthRejection) => string) {
    if (!isSessionOver(rejection)) setOwnError(explain(rejection as AuthRejection));
  }

  function clearError() {
    setOwnError(null);
    dispatch(clearAuthError());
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
    /** The field has no limit of its own: that would count the blanks around a pasted code, and cut its end off. */
    changeInvitationText(text: string) {
      const typed = text.length > INTERNAL_LOGIN_CODE_LENGTH ? text.trim() : text;
      // A letter too many must not push out the last one.
      if (invitationText && typed.length > INTERNAL_LOGIN_CODE_LENGTH) return;
      const entered = typed.slice(0, INTERNAL_LOGIN_CODE_LENGTH);
      setInvitationText(entered);
      clearError();
      startInternalCodeLogin(entered, hasAgreed);
    },
    /** Tries a complete code again that could not be checked. */
    submitInvitationText: () => startInternalCodeLogin(invitationText, hasAgreed),
    toggleAgreement() {
      setHasAgreed(!hasAgreed);
      clearError();
      if (!hasAgreed) startInternalCodeLogin(invitationText, true);
    },
    startWechatLogin,
    startAppleLogin,
  };
}

/**
 * One attempt at a time. Who sends the same proof again makes the same attempt. Another one has a key of its own: the
 * server would answer it with the session of whoever came before.
 */
function useSignInWay(keyPrefix: string) {
  const [keys] = useState(() => createWishKeys(() => `${keyPrefix}${createRandomId()}`));
  const { isPending, run } = useSingleFlightAction();
  const send = <Answer>(proof: string, signIn: (idempotencyKey: string) => Promise<Answer>) =>
    keys.send('session', proof, signIn);
  return { send, isPending, run };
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
