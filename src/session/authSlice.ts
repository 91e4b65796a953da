import { createSlice } from '@reduxjs/toolkit';
import type { AuthUser } from '@/storage/secureRecords';

export type { AuthSession, AuthUser } from '@/storage/secureRecords';

export type AuthState = {
  /** Null when nobody is signed in. */
  accessToken: string | null;
  user: AuthUser | null;
  /** The stored session has been restored, or found absent. Never false again afterwards. */
  hydrated: boolean;
  /** An action that shows progress is running. */
  loading: boolean;
  /** The last failure of a sign-in, profile or deletion action, for the profile screens. */
  error: string | null;
};

const SIGNED_OUT = { hydrated: true, loading: false, accessToken: null, user: null, error: null };

const initialState: AuthState = { ...SIGNED_OUT, hydrated: false };

const authSlice = createSlice({
  name: 'auth',
  initialState,
  reducers: {
    clearAuthError: (auth) => void (auth.error = null),
    sessionExpired: () => SIGNED_OUT,
  },
});

export const { clearAuthError, sessionExpired } = authSlice.actions;
export const authReducer = authSlice.reducer;
