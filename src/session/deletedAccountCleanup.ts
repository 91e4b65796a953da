import { createSerialQueue } from '@/platform/serialQueue';
import { clearHistoriesOf, clearSharedHistories } from '@/storage/histories';
import { clearUserPreferences } from '@/storage/preferenceStorage';
import { clearScenarioDialoguePreferences } from '@/storage/scenarioDialoguePreferences';
import { clearScenarioDialogueReplies } from '@/storage/scenarioDialogueReplies';
import {
  clearAccountDeletionCleanupMarker,
  clearAccountDeletionRequest,
  clearAuthTokens,
  readAccountDeletionCleanupMarker,
  readAccountDeletionRequest,
  saveAccountDeletionCleanupMarker,
  saveAccountDeletionRequest,
} from '@/storage/secureRecords';
import { deletePictureFiles, deleteVoiceFiles } from '@/storage/passingFiles';
import { resetTelemetry } from '@/telemetry/telemetry';
import { clearKeptWork } from './keptWork';
import { forgetAnswers } from './queryClient';

/** `pendingRetry`: some of the user's records could not be removed; the next start tries again. */
export type DeletedAccountCleanup = { pendingRetry: boolean };

// The marker is read, changed and written: never by two clean-ups at once.
const inTurn = createSerialQueue();

/** Removes all that this device keeps for an account which the server has deleted. */
export async function clearDeletedAccountLocalData(userId: string): Promise<DeletedAccountCleanup> {
  await clearAuthTokens();
  forgetAnswers();
  await resetTelemetry();
  await clearSharedData();
  return clearDeletedAccountResidualData(userId);
}

/** Removes what names no learner. Whatever fails stays. */
async function clearSharedData(): Promise<void> {
  await Promise.allSettled([
    clearSharedHistories(),
    clearScenarioDialoguePreferences(),
    clearScenarioDialogueReplies(),
    deleteVoiceFiles(),
    deletePictureFiles(),
  ]);
}

/** A server that has been asked for a deletion has carried it out by then, or never will. */
const DELETION_SETTLED_AFTER_MS = 60_000;

/**
 * To be noted before the server is asked: should its answer be lost, a session that it refuses later tells that the
 * account is gone. Says whether an earlier request has remained without an answer.
 */
export async function noteDeletionRequest(userId: string): Promise<boolean> {
  const earlier = await readAccountDeletionRequest();
  await saveAccountDeletionRequest({ userId, askedAt: Date.now() });
  return earlier?.userId === userId;
}

/** The server has answered that the account stays. */
export const forgetDeletionRequest = clearAccountDeletionRequest;

/** The server still knows the account: an earlier request has not reached it. */
export async function forgetSettledDeletionRequest(userId: string): Promise<void> {
  const request = await readAccountDeletionRequest();
  if (request?.userId !== userId) return;
  if (Date.now() - request.askedAt > DELETION_SETTLED_AFTER_MS) await clearAccountDeletionRequest();
}

/**
 * The server knows this learner's session no more. If a deletion was asked for, that is as good as an answer to it:
 * cleans up, and says so.
 */
export async function completeRequestedDeletion(userId: string): Promise<boolean> {
  const request = await readAccountDeletionRequest().catch(() => null);
  if (request?.userId !== userId) return false;
  await cleanUpAfterDeletion(userId);
  return true;
}

/**
 * The account is gone, whatever the device makes of its own part: what stays is removed at the next start. Where
 * somebody else may have signed in since, `clear` must leave alone what learners share.
 */
export async function cleanUpAfterDeletion(
  userId: string,
  clear = clearDeletedAccountLocalData,
): Promise<void> {
  await markDeletedAccount(userId).catch(() => {});
  await clear(userId).catch(() => {});
  await clearAccountDeletionRequest().catch(() => {});
}

/** Removes the records and files of this user, and of those whose clean-up is still unfinished. */
export function clearDeletedAccountResidualData(userId: string): Promise<DeletedAccountCleanup> {
  return inTurn(async () => {
    const unfinished = new Set([...(await readUnfinishedUsers()), userId]);
    for (const id of unfinished) {
      if (await clearUserRecords(id)) unfinished.delete(id);
    }
    await markUnfinishedUsers(unfinished);
    return { pendingRetry: unfinished.has(userId) };
  });
}

/** From now on the next start cleans up, unless it has been done by then. */
export function markDeletedAccount(userId: string): Promise<void> {
  return inTurn(async () => markUnfinishedUsers(new Set([...(await readUnfinishedUsers()), userId])));
}

/** Part of every start. */
export async function retryPendingAccountDeletionLocalCleanup(): Promise<void> {
  const unfinished = await readUnfinishedUsers();
  const [userId] = unfinished;
  if (!userId) return;
  // The request goes last: where it is left, the clean-up was cut short. One with a token was left by a learner who had
  // signed out, and what learners share may belong to somebody else since.
  const request = await readAccountDeletionRequest();
  const wasInterrupted = request && !request.accessToken && unfinished.includes(request.userId);
  if (wasInterrupted) await clearSharedData();
  await clearDeletedAccountResidualData(userId);
  if (wasInterrupted) await clearAccountDeletionRequest();
}

async function clearUserRecords(userId: string): Promise<boolean> {
  const [histories, ...others] = await Promise.allSettled([
    clearHistoriesOf(userId),
    clearUserPreferences(userId),
    clearKeptWork(userId),
  ]);
  const areHistoriesClear = histories.status === 'fulfilled' && histories.value;
  return areHistoriesClear && others.every(({ status }) => status === 'fulfilled');
}

async function readUnfinishedUsers(): Promise<string[]> {
  const marker = await readAccountDeletionCleanupMarker();
  return marker ? [marker.userId, ...(marker.otherUserIds ?? [])] : [];
}

async function markUnfinishedUsers(userIds: Set<string>): Promise<void> {
  const [userId, ...otherUserIds] = userIds;
  if (!userId) return clearAccountDeletionCleanupMarker();
  await saveAccountDeletionCleanupMarker({ userId, ...(otherUserIds.length > 0 && { otherUserIds }) });
}
