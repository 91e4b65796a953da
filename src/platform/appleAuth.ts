import {
  AppleAuthenticationScope,
  formatFullName,
  isAvailableAsync,
  signInAsync,
} from 'expo-apple-authentication';
import { CryptoDigestAlgorithm, digestStringAsync } from 'expo-crypto';
import type { AppleAuth, AppleAuthResult } from './appleAuth.types';
import { createRandomId } from './randomId';

export const appleAuth: AppleAuth = {
  isAvailable: isAvailableAsync,

  async authorize() {
    if (!(await isAvailableAsync())) return { status: 'unsupported' };
    try {
      return await askForProof();
    } catch (failure) {
      const { code } = failure as { code?: string };
      if (code === 'ERR_REQUEST_CANCELED') return { status: 'cancelled' };
      return { status: 'failed', message: 'Apple 授权失败，请重试。' };
    }
  },
};

async function askForProof(): Promise<AppleAuthResult> {
  // Apple signs the hash into the identity token, so only who knows the nonce itself can use the token.
  const rawNonce = createRandomId();
  const { identityToken, authorizationCode, fullName, email } = await signInAsync({
    requestedScopes: [AppleAuthenticationScope.FULL_NAME, AppleAuthenticationScope.EMAIL],
    nonce: await digestStringAsync(CryptoDigestAlgorithm.SHA256, rawNonce),
  });
  if (!identityToken || !authorizationCode) {
    return { status: 'failed', message: 'Apple 授权结果无效，请重试。' };
  }
  return {
    status: 'authorized',
    identityToken,
    authorizationCode,
    rawNonce,
    fullName: (fullName && formatFullName(fullName).trim()) || null,
    email,
  };
}
