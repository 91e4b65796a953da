import type { AuthUser } from './authRecords';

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

export const SIGNED_OUT: AuthState = {
  accessToken: null,
  user: null,
  hydrated: true,
  loading: false,
  error: null,
};
