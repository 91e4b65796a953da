import { createSlice, isAnyOf } from '@reduxjs/toolkit';
import {
  deleteAccountAuth,
  hydrateAuth,
  loginWithInternalCode,
  logoutAuth,
  socialAuthorizeApple,
  socialAuthorizeWechat,
  updateProfileAuth,
} from './authActions';
import type { AuthSession } from './authRecords';
import { SIGNED_OUT, type AuthState } from './authState';
import { isSessionOver } from './storedSession';

const signInFailed = isAnyOf(
  socialAuthorizeWechat.rejected,
  socialAuthorizeApple.rejected,
  loginWithInternalCode.rejected,
);

const authSlice = createSlice({
  name: 'auth',
  initialState: { ...SIGNED_OUT, hydrated: false },
  reducers: {
    clearAuthError: (auth) => void (auth.error = null),
    sessionExpired: () => SIGNED_OUT,
  },
  extraReducers: (builder) => {
    builder
      .addCase(hydrateAuth.pending, (auth, { meta }) => {
        if (!meta.arg?.silent) auth.loading = true;
      })
      .addCase(hydrateAuth.fulfilled, (auth, { meta, payload }) => {
        if (!meta.arg?.silent) auth.loading = false;
        Object.assign(auth, payload, { hydrated: true });
      })
      .addCase(hydrateAuth.rejected, (auth, { meta }) => {
        // The device keeps the session, and couldn't read it this time.
        if (meta.arg?.silent) return;
        Object.assign(auth, { loading: false, hydrated: true, accessToken: null, user: null });
      })
      .addCase(loginWithInternalCode.fulfilled, (_auth, { payload }) => beginSession(payload))
      .addCase(logoutAuth.fulfilled, () => SIGNED_OUT)
      .addCase(deleteAccountAuth.fulfilled, () => SIGNED_OUT)
      .addCase(deleteAccountAuth.rejected, (auth, { payload }) => {
        auth.loading = false;
        auth.error = payload ?? '账号删除失败，请稍后重试。';
      })
      .addCase(updateProfileAuth.fulfilled, (auth, { payload }) => {
        auth.loading = false;
        auth.user = payload;
      })
      .addCase(updateProfileAuth.rejected, (auth, { payload }) => {
        auth.loading = false;
        auth.error = payload ?? '个人资料保存失败，请稍后重试。';
      })
      .addMatcher(
        isAnyOf(
          socialAuthorizeWechat.pending,
          socialAuthorizeApple.pending,
          loginWithInternalCode.pending,
          updateProfileAuth.pending,
          deleteAccountAuth.pending,
        ),
        (auth) => {
          auth.loading = true;
          auth.error = null;
        },
      )
      .addMatcher(
        isAnyOf(socialAuthorizeWechat.fulfilled, socialAuthorizeApple.fulfilled),
        (auth, { payload }) => {
          if (payload.status === 'authenticated') return beginSession(payload.session);
          auth.loading = false;
        },
      )
      .addMatcher(signInFailed, (auth, { payload }) => {
        auth.loading = false;
        auth.error = payload?.message ?? '第三方登录失败，请稍后重试。';
      });
  },
});

function beginSession({ accessToken, user }: AuthSession): AuthState {
  return { ...SIGNED_OUT, accessToken, user: user ?? null };
}

export const { clearAuthError, sessionExpired } = authSlice.actions;

/** What an action has to say after its session is over concerns nobody any more. */
export const authReducer: typeof authSlice.reducer = (auth, action) =>
  'error' in action && isSessionOver(action.error) ? auth! : authSlice.reducer(auth, action);
