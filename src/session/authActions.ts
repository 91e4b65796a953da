import { createAsyncThunk } from '@reduxjs/toolkit';
import { getOperatingSystem } from '@/platform/operatingSystem';
import { getOrCreateDeviceToken, readAuthTokens, readCachedAuthUser } from '@/storage/secureRecords';
import {
  authorizeAppleLearner,
  authorizeWechatLearner,
  confirmAccountDeletion,
  fetchCurrentUser,
  loginInternalCodeLearner,
  logoutLearner,
  normalizeRegistrationPlatform,
  updateCurrentUserProfile,
  type AccountDeletionResult,
  type AppleSignInRequest,
  type InternalCodeSignInRequest,
  type ProfilePatch,
  type SocialSignInResult,
  type WechatSignInRequest,
} from './authApi';
import { toInternalCodeRejection, toMessage, toSocialRejection, type AuthRejection } from './authFailures';
import type { AuthSession, AuthState, AuthUser } from './authState';
import { clearDeletedAccountLocalData, postponeDeletedAccountCleanup } from './deletedAccountCleanup';
import {
  getCurrentSession,
  leaveCurrentSession,
  replaceStoredSession,
  updateStoredSession,
} from './storedSession';

type State = { auth: AuthState };
type Identity = Pick<AuthState, 'accessToken' | 'user'>;

const NOBODY: Identity = { accessToken: null, user: null };
const SESSION_LOST = '登录状态已失效，请重新登录。';
/** Neither waits longer for a server that gives no answer: a phone's requests have no time limit of their own. */
const RESTORE_WAIT_MS = 8_000;
const LOGOUT_WAIT_MS = 3_000;

/** A restore that began before a profile was saved may bring the old profile. */
let savedProfileCount = 0;

/** Restores the stored session and asks the server whether it still holds. Silent, it shows no progress. */
export const hydrateAuth = createAsyncThunk<Identity, { silent?: boolean } | undefined, { state: State }>(
  'auth/hydrate',
  async (_options, { getState }) => {
    const session = getCurrentSession();
    const countBefore = savedProfileCount;
    const hasNewerProfile = () => savedProfileCount !== countBefore;
    try {
      const restored = await restoreSession(session, hasNewerProfile);
      const isOutdated = restored.accessToken !== null && hasNewerProfile();
      if (session === getCurrentSession() && !isOutdated) return restored;
    } catch (failure) {
      if (session === getCurrentSession()) throw failure;
    }
    // The learner has signed out, or in anew, or saved the profile meanwhile: that stays as it is.
    const { accessToken, user } = getState().auth;
    return { accessToken, user };
  },
);

async function restoreSession(session: number, hasNewerProfile: () => boolean): Promise<Identity> {
  const { accessToken } = await readAuthTokens();
  if (!accessToken) {
    await updateStoredSession(session, null);
    return NOBODY;
  }
  const cachedUser = await readCachedAuthUser();
  try {
    const { user } = await fetchCurrentUser(accessToken, AbortSignal.timeout(RESTORE_WAIT_MS));
    if (!hasNewerProfile()) await updateStoredSession(session, { accessToken, user });
    return { accessToken, user };
  } catch (failure) {
    const { status } = failure as { status?: number };
    if (status === 401 || status === 403) {
      await updateStoredSession(session, null);
      return NOBODY;
    }
    // Without the server the learner stays signed in, as last known.
    return { accessToken, user: cachedUser && completeUser(cachedUser) };
  }
}

/** Early versions stored no linked providers. */
function completeUser(user: Partial<AuthUser>): AuthUser {
  return { linkedAuthProviders: [], ...user } as AuthUser;
}

type AddedByDevice = 'deviceId' | 'registrationPlatform';

export const socialAuthorizeWechat = createAsyncThunk<
  SocialSignInResult,
  Omit<WechatSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/socialWechat', (request, { rejectWithValue }) =>
  signInSocially((device) => authorizeWechatLearner({ ...request, ...device })).catch((failure) =>
    rejectWithValue(toSocialRejection(failure)),
  ),
);

export const socialAuthorizeApple = createAsyncThunk<
  SocialSignInResult,
  Omit<AppleSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/socialApple', (request, { rejectWithValue }) =>
  signInSocially((device) => authorizeAppleLearner({ ...request, ...device })).catch((failure) =>
    rejectWithValue(toSocialRejection(failure)),
  ),
);

async function signInSocially(
  authorize: (device: Pick<WechatSignInRequest, AddedByDevice>) => Promise<SocialSignInResult>,
): Promise<SocialSignInResult> {
  const deviceId = await getOrCreateDeviceToken();
  const registrationPlatform = normalizeRegistrationPlatform(getOperatingSystem());
  const result = await authorize({ deviceId, registrationPlatform });
  if (result.status === 'authenticated') await replaceStoredSession(result.session);
  return result;
}

/** Signs in with the 16-character code alone. */
export const loginWithInternalCode = createAsyncThunk<
  AuthSession,
  Omit<InternalCodeSignInRequest, AddedByDevice>,
  { rejectValue: AuthRejection }
>('auth/internalCode', async (request, { rejectWithValue }) => {
  try {
    const session = await loginInternalCodeLearner({
      ...request,
      deviceId: await getOrCreateDeviceToken(),
    });
    await replaceStoredSession(session);
    return session;
  } catch (failure) {
    return rejectWithValue(toInternalCodeRejection(failure));
  }
});

export const logoutAuth = createAsyncThunk<void, void, { state: State }>(
  'auth/logout',
  async (_nothing, { getState }) => {
    const { accessToken } = getState().auth;
    leaveCurrentSession();
    if (accessToken) await logoutLearner(accessToken, AbortSignal.timeout(LOGOUT_WAIT_MS)).catch(() => {});
    await replaceStoredSession(null);
  },
);

export const updateProfileAuth = createAsyncThunk<
  AuthUser,
  ProfilePatch,
  { state: State; rejectValue: string }
>('auth/updateProfile', async (patch, { getState, rejectWithValue }) => {
  const session = getCurrentSession();
  const { accessToken } = getState().auth;
  if (!accessToken) return rejectWithValue(SESSION_LOST);
  try {
    const { user } = await updateCurrentUserProfile(accessToken, patch);
    savedProfileCount += 1;
    await updateStoredSession(session, { accessToken, user });
    return session === getCurrentSession() ? user : rejectWithValue(SESSION_LOST);
  } catch (failure) {
    return rejectWithValue(toMessage(failure));
  }
});

/** Deletes the account for good. The proof is the token of a fresh re-authorisation. */
export const deleteAccountAuth = createAsyncThunk<
  AccountDeletionResult,
  { deletionToken: string; idempotencyKey: string },
  { state: State; rejectValue: string }
>('auth/deleteAccount', async (request, { getState, rejectWithValue }) => {
  const { accessToken, user } = getState().auth;
  if (!accessToken || !user) return rejectWithValue(SESSION_LOST);
  let result: AccountDeletionResult;
  try {
    result = await confirmAccountDeletion(accessToken, request);
  } catch (failure) {
    return rejectWithValue(toMessage(failure));
  }
  // The account is gone. Whatever the device makes of its own part, the learner is signed out.
  await replaceStoredSession(null).catch(() => {});
  await clearDeletedAccountLocalData(user.id)
    .catch(() => postponeDeletedAccountCleanup(user.id))
    .catch(() => {});
  return result;
});
