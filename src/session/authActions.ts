import { createAsyncThunk } from '@reduxjs/toolkit';
import { runWithDeadline } from '@/platform/network/abort';
import { getOperatingSystem } from '@/platform/operatingSystem';
import { getOrCreateDeviceToken, readAuthTokens, readCachedAuthUser } from '@/storage/secureRecords';
import { readAnswer } from './answers';
import { endRefusedSession } from './authenticatedFetch';
import {
  authorizeAppleLearner,
  authorizeWechatLearner,
  confirmAccountDeletion,
  fetchCurrentUser,
  loginInternalCodeLearner,
  normalizeRegistrationPlatform,
  updateCurrentUserProfile,
  type AppleSignInRequest,
  type InternalCodeSignInRequest,
  type WechatSignInRequest,
} from './authApi';
import {
  readRefusal,
  toInternalCodeRejection,
  toMessage,
  toSocialRejection,
  type AuthRejection,
} from './authFailures';
import {
  type AccountDeletionResult,
  type AuthSession,
  AuthUser,
  type ProfilePatch,
  type SocialSignInResult,
} from './authRecords';
import type { AuthState } from './authState';
import {
  cleanUpAfterDeletion,
  clearDeletedAccountResidualData,
  forgetDeletionRequest,
  forgetSettledDeletionRequest,
  markDeletedAccount,
  noteDeletionRequest,
} from './deletedAccountCleanup';
import {
  leaveDeletionRequest,
  settleLeftDeletion,
  signOutAtServer,
  takeUpDeletionRequest,
} from './leftDeletion';
import { forgetLearner } from './queryClient';
import {
  getCurrentSession,
  isSessionOver,
  leaveStoredSession,
  replaceStoredSession,
  updateStoredSession,
  withinSession,
} from './storedSession';

type State = { auth: AuthState };
type Identity = Pick<AuthState, 'accessToken' | 'user'>;

const NOBODY: Identity = { accessToken: null, user: null };
const SESSION_LOST = '登录状态已失效，请重新登录。';
/** Does not wait longer for a server that gives no answer. */
const RESTORE_WAIT_MS = 3_000;

/** A restore that began before a profile was saved may bring the old profile. */
let savedProfileCount = 0;

/** Restores the stored session and asks the server whether it still holds. Silent, it shows no progress. */
export const hydrateAuth = createAsyncThunk<Identity, { silent?: boolean } | undefined, { state: State }>(
  'auth/hydrate',
  async (options, { getState }) => {
    const session = getCurrentSession();
    const countBefore = savedProfileCount;
    const hasNewerProfile = () => savedProfileCount !== countBefore;
    const restored = await withinSession(() => restoreSession(session, hasNewerProfile));
    if (restored.refusal) {
      // Who comes back to the application is told. Who starts it finds the sign-in card.
      const message = options?.silent ? SESSION_LOST : undefined;
      await endRefusedSession({ refusal: restored.refusal, userId: restored.user?.id, message });
      return NOBODY;
    }
    const { accessToken, user } = hasNewerProfile() ? getState().auth : restored;
    return { accessToken, user };
  },
);

async function restoreSession(
  session: number,
  hasNewerProfile: () => boolean,
): Promise<Identity & { refusal?: 401 | 403 }> {
  const { accessToken } = await readAuthTokens();
  if (!accessToken) {
    await updateStoredSession(session, null);
    return NOBODY;
  }
  const cachedUser = await readCachedAuthUser();
  try {
    const { user } = await runWithDeadline({ timeoutMs: RESTORE_WAIT_MS }, (signal) =>
      fetchCurrentUser(accessToken, signal),
    );
    if (!hasNewerProfile()) await updateStoredSession(session, { accessToken, user });
    await forgetSettledDeletionRequest(user.id).catch(() => {});
    return { accessToken, user };
  } catch (failure) {
    // Without the server the learner stays signed in, as last known.
    return { accessToken, user: readAnswer(cachedUser, AuthUser) ?? null, refusal: readRefusal(failure) };
  }
}

type AddedByDevice = 'deviceId' | 'registrationPlatform';

export const socialAuthorizeWechat = createAsyncThunk<
  SocialSignInResult,
  Omit<WechatSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/socialWechat', (request, { rejectWithValue }) =>
  signInSocially((device) => authorizeWechatLearner({ ...request, ...device })).catch(
    explainWith(toSocialRejection, rejectWithValue),
  ),
);

export const socialAuthorizeApple = createAsyncThunk<
  SocialSignInResult,
  Omit<AppleSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/socialApple', (request, { rejectWithValue }) =>
  signInSocially((device) => authorizeAppleLearner({ ...request, ...device })).catch(
    explainWith(toSocialRejection, rejectWithValue),
  ),
);

async function signInSocially(
  authorize: (device: Pick<WechatSignInRequest, AddedByDevice>) => Promise<SocialSignInResult>,
): Promise<SocialSignInResult> {
  const result = await withinSession(async () => {
    const deviceId = await getOrCreateDeviceToken();
    const registrationPlatform = normalizeRegistrationPlatform(getOperatingSystem());
    return authorize({ deviceId, registrationPlatform });
  });
  if (result.status === 'authenticated') await beginStoredSession(result.session);
  return result;
}

async function beginStoredSession(session: AuthSession): Promise<void> {
  await replaceStoredSession(session);
  await takeUpDeletionRequest(session.user?.id).catch(() => {});
}

/** Signs in with the 16-character code alone. */
export const loginWithInternalCode = createAsyncThunk<
  AuthSession,
  Omit<InternalCodeSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/internalCode', async (request, { rejectWithValue }) => {
  try {
    const session = await withinSession(async () =>
      loginInternalCodeLearner({ ...request, deviceId: await getOrCreateDeviceToken() }),
    );
    await beginStoredSession(session);
    return session;
  } catch (failure) {
    return explainWith(toInternalCodeRejection, rejectWithValue)(failure);
  }
});

/** The device lets go of the session before the server is told, which may take long or fail. */
export const logoutAuth = createAsyncThunk<void, void, { state: State }>(
  'auth/logout',
  async (_nothing, { getState }) => {
    const { accessToken, user } = getState().auth;
    if (user && accessToken) await leaveDeletionRequest(user.id, accessToken).catch(() => {});
    await leaveStoredSession();
    if (user) forgetLearner(user.id);
    // What remains of it there does no harm.
    if (accessToken) signOutAtServer(accessToken).catch(() => {});
  },
);

/** Fields that the learner has left alone keep what another device may have saved meanwhile. */
export const updateProfileAuth = createAsyncThunk<
  AuthUser,
  Partial<ProfilePatch>,
  { state: State; rejectValue: string }
>('auth/updateProfile', async (changes, { getState, rejectWithValue }) => {
  const session = getCurrentSession();
  const { accessToken } = getState().auth;
  if (!accessToken) return rejectWithValue(SESSION_LOST);
  try {
    return await withinSession(async () => {
      const { user: newest } = await fetchCurrentUser(accessToken);
      const { displayName, birthDate = null, gender = null } = { ...newest, ...changes };
      const { user } = await updateCurrentUserProfile(accessToken, { displayName, birthDate, gender });
      savedProfileCount += 1;
      await updateStoredSession(session, { accessToken, user });
      return user;
    });
  } catch (failure) {
    return explainWith(toMessage, rejectWithValue)(failure);
  }
});

/** Deletes the account for good. The proof is the token of a fresh re-authorisation. */
export const deleteAccountAuth = createAsyncThunk<
  AccountDeletionResult,
  { deletionToken: string; idempotencyKey: string },
  { state: State; rejectValue: string }
>('auth/deleteAccount', async (request, { dispatch, getState, rejectWithValue }) => {
  const { accessToken, user } = getState().auth;
  if (!accessToken || !user) return rejectWithValue(SESSION_LOST);
  let wasAskedBefore = false;
  const confirm = async () => {
    // There is room for one request: the last learner's must not get lost.
    await settleLeftDeletion().catch(() => {});
    wasAskedBefore = await noteDeletionRequest(user.id).catch(() => false);
    return confirmAccountDeletion(accessToken, request);
  };
  const confirmation = confirm();
  try {
    const result = await withinSession(() => confirmation);
    // Should the application end once the session is gone, nothing else would tell the next start.
    await markDeletedAccount(user.id).catch(() => {});
    await leaveStoredSession().catch(() => {});
    await cleanUpAfterDeletion(user.id);
    return result;
  } catch (failure) {
    if (isSessionOver(failure)) {
      // Somebody else may be there: of this device, only what was the learner's own goes.
      confirmation.then(() => cleanUpAfterDeletion(user.id, clearDeletedAccountResidualData)).catch(() => {});
      throw failure;
    }
    if (hasRefused(failure)) {
      // Unless an earlier request, whose answer was lost, has deleted it already: the session tells.
      if (wasAskedBefore) void dispatch(hydrateAuth({ silent: true }));
      else await forgetDeletionRequest().catch(() => {});
    }
    return rejectWithValue(toMessage(failure));
  }
});

/** The server has answered, and did nothing. After its own faults nobody can say what it did. */
function hasRefused(failure: unknown): boolean {
  const { status = 0 } = failure as { status?: number };
  return status >= 400 && status < 500;
}

/** Ends an action with its learner's words for the failure, or without any if the session is over. */
function explainWith<Rejection, Result>(
  explain: (failure: unknown) => Rejection,
  rejectWithValue: (rejection: Rejection) => Result,
): (failure: unknown) => Result {
  return (failure) => {
    if (isSessionOver(failure)) throw failure;
    return rejectWithValue(explain(failure));
  };
}
