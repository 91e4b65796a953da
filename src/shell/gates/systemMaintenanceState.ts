import type { SystemMaintenanceStatus } from '@/contracts';

export type SystemMaintenanceState = SystemMaintenanceStatus & {
  /** A status, or a failed check, has arrived. */
  initialCheckComplete: boolean;
  checking: boolean;
  checkError: string | null;
};

export type SystemMaintenanceAction =
  | { type: 'checkStarted' }
  | { type: 'checkFailed'; message: string }
  | { type: 'statusReceived'; status: SystemMaintenanceStatus };

export const initialSystemMaintenanceState: SystemMaintenanceState = {
  active: false,
  initialCheckComplete: false,
  message: null,
  updatedAt: null,
  checking: false,
  checkError: null,
};

export function systemMaintenanceReducer(
  state: SystemMaintenanceState,
  action: SystemMaintenanceAction,
): SystemMaintenanceState {
  switch (action.type) {
    case 'checkStarted':
      return { ...state, checking: true, checkError: null };
    case 'checkFailed':
      // Whether the service is under maintenance stays as it was last known.
      return { ...state, initialCheckComplete: true, checking: false, checkError: action.message };
    case 'statusReceived': {
      const { active, message, updatedAt } = action.status;
      return {
        ...initialSystemMaintenanceState,
        active,
        initialCheckComplete: true,
        message: active ? message : null,
        updatedAt,
      };
    }
  }
}
