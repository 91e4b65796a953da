import { unmaskAbort } from './abort';

/**
 * Nothing leaves the device before the learner has agreed to the privacy policy. Every network operation
 * passes this lock; only the consent gate turns it, and every process starts locked.
 */
let isNetworkAllowed = false;

export class PrivacyConsentRequiredError extends Error {
  readonly name = 'PrivacyConsentRequiredError';
  readonly code = 'PRIVACY_CONSENT_REQUIRED';

  constructor() {
    super('Privacy consent is required before network access');
  }
}

export function lockPrivacyNetworkForSession(): void {
  isNetworkAllowed = false;
}

export function unlockPrivacyNetworkForSession(): void {
  isNetworkAllowed = true;
}

export function isPrivacyNetworkAllowed(): boolean {
  return isNetworkAllowed;
}

/** For what does not go through `privacyNetworkFetch`: transfers, sockets, players that load by themselves. */
export function assertPrivacyNetworkAllowed(): void {
  if (!isNetworkAllowed) throw new PrivacyConsentRequiredError();
}

export async function privacyNetworkFetch(url: string, init?: RequestInit): Promise<Response> {
  assertPrivacyNetworkAllowed();
  try {
    return await fetch(url, init);
  } catch (failure) {
    throw unmaskAbort(failure, init?.signal);
  }
}
