import {
  readAccountDeletionRequest,
  saveAccountDeletionRequest,
  type AccountDeletionRequest,
} from '@/storage/secureRecords';
import { fetchCurrentUser, logoutLearner } from './authApi';
import { readRefusal } from './authFailures';
import {
  cleanUpAfterDeletion,
  clearDeletedAccountResidualData,
  forgetSettledDeletionRequest,
} from './deletedAccountCleanup';

/**
 * Signs a learner out at the server, or later if the account may be deleted: who has asked for that and never heard
 * the answer leaves a request behind. Only its token can tell then whether this device has to clean up.
 */
export async function signOutAtServer(accessToken: string): Promise<void> {
  const request = await readAccountDeletionRequest().catch(() => null);
  if (request?.accessToken === accessToken) await settleLeftDeletion();
  else await logoutLearner(accessToken);
}

/** To be called before the session is let go. */
export async function leaveDeletionRequest(userId: string, accessToken: string): Promise<void> {
  const request = await readAccountDeletionRequest();
  if (request?.userId === userId) await saveAccountDeletionRequest({ ...request, accessToken });
}

/** The learner is back: from now on the new session tells. */
export async function takeUpDeletionRequest(userId: string | undefined): Promise<void> {
  const request = await readAccountDeletionRequest();
  if (request?.userId !== userId || !request?.accessToken) return;
  const { accessToken, ...open } = request;
  await saveAccountDeletionRequest(open);
}

/** Asks what became of a request that was left behind. Without an answer the next start asks again. */
export async function settleLeftDeletion(): Promise<void> {
  const request = await readAccountDeletionRequest();
  if (!request?.accessToken) return;
  const { userId, accessToken } = request;
  const isLeft = (present: AccountDeletionRequest | null) => present?.accessToken === accessToken;
  try {
    await fetchCurrentUser(accessToken);
  } catch (failure) {
    const isGone = readRefusal(failure) === 401 && isLeft(await readAccountDeletionRequest());
    // Somebody else may be there by now.
    if (isGone) await cleanUpAfterDeletion(userId, clearDeletedAccountResidualData);
    return;
  }
  await forgetSettledDeletionRequest(userId);
  if (!isLeft(await readAccountDeletionRequest())) await logoutLearner(accessToken);
}
