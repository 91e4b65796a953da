import { useQueryClient } from '@tanstack/react-query';
import { createContext, use, useEffect, useReducer, useState, type ReactNode } from 'react';
import { AppState } from 'react-native';
import { runWithDeadline } from '@/platform/network/abort';
import {
  getDetectedSystemMaintenance,
  publishSystemMaintenanceStatus,
  subscribeSystemMaintenance,
} from '@/session/eventChannels';
import { SystemMaintenanceDialog } from './SystemMaintenanceDialog';
import { fetchSystemMaintenanceStatus } from './systemMaintenanceStatus';
import { initialSystemMaintenanceState, systemMaintenanceReducer } from './systemMaintenanceState';

/** A check that hangs would leave the learner without the button that asks again. */
const CHECK_WAIT_MS = 15_000;

const SystemMaintenanceActiveContext = createContext(false);
const SystemMaintenanceReadyContext = createContext(false);

/** Whether the service is under maintenance, as far as known. */
export const useSystemMaintenanceActive = () => use(SystemMaintenanceActiveContext);
/** Whether the first answer about maintenance, or its failure, has arrived. */
export const useSystemMaintenanceReady = () => use(SystemMaintenanceReadyContext);

/** Lays the maintenance notice over whatever is on the screen, for as long as the service is down. */
export function SystemMaintenanceProvider({ children }: { children: ReactNode }) {
  const queryClient = useQueryClient();
  const [state, dispatch] = useReducer(systemMaintenanceReducer, undefined, readFirstState);
  const [check] = useState(() =>
    createStatusCheck({
      onStart: () => dispatch({ type: 'checkStarted' }),
      onFailure: () => dispatch({ type: 'checkFailed', message: '当前无法检测维护状态，请检查网络后重试。' }),
    }),
  );

  useEffect(() => {
    let wasActive = getDetectedSystemMaintenance()?.active ?? false;
    const unsubscribe = subscribeSystemMaintenance((status) => {
      dispatch({ type: 'statusReceived', status });
      if (wasActive && !status.active) void queryClient.invalidateQueries();
      wasActive = status.active;
    });
    void check();
    const subscription = AppState.addEventListener('change', (appState) => {
      if (appState === 'active') void check();
    });
    return () => {
      unsubscribe();
      subscription.remove();
    };
  }, [check, queryClient]);

  return (
    <SystemMaintenanceActiveContext value={state.active}>
      <SystemMaintenanceReadyContext value={state.initialCheckComplete}>
        {children}
        <SystemMaintenanceDialog
          visible={state.active}
          message={state.message}
          checking={state.checking}
          checkError={state.checkError}
          onRetry={check}
        />
      </SystemMaintenanceReadyContext>
    </SystemMaintenanceActiveContext>
  );
}

function readFirstState() {
  const status = getDetectedSystemMaintenance();
  return status?.active
    ? systemMaintenanceReducer(initialSystemMaintenanceState, { type: 'statusReceived', status })
    : initialSystemMaintenanceState;
}

/** Asks the server and publishes its answer; asked again meanwhile, it does nothing. */
function createStatusCheck({ onStart, onFailure }: { onStart: () => void; onFailure: () => void }) {
  let isRunning = false;
  return async () => {
    if (isRunning) return;
    isRunning = true;
    onStart();
    try {
      publishSystemMaintenanceStatus(
        await runWithDeadline({ timeoutMs: CHECK_WAIT_MS }, fetchSystemMaintenanceStatus),
      );
    } catch {
      onFailure();
    }
    isRunning = false;
  };
}
