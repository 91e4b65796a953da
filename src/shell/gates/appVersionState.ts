import type { AppVersionOffer } from './appVersionStatus';

export type AppVersionState = {
  update: AppVersionOffer | null;
  /** Put off until the next start. */
  dismissed: boolean;
  opening: boolean;
  openError: string | null;
};

export type AppVersionAction =
  | { type: 'checked'; update: AppVersionOffer | null }
  | { type: 'dismissed' }
  | { type: 'openStarted' }
  | { type: 'openSucceeded' }
  | { type: 'openFailed'; message: string };

export const initialAppVersionState: AppVersionState = {
  update: null,
  dismissed: false,
  opening: false,
  openError: null,
};

export function appVersionReducer(state: AppVersionState, action: AppVersionAction): AppVersionState {
  switch (action.type) {
    case 'checked':
      return { ...initialAppVersionState, update: action.update };
    case 'dismissed':
      return state.update?.forceUpdate ? state : { ...state, dismissed: true };
    case 'openStarted':
      return { ...state, opening: true, openError: null };
    case 'openSucceeded':
      return { ...state, opening: false, openError: null };
    case 'openFailed':
      return { ...state, opening: false, openError: action.message };
  }
}
