import { focusManager, onlineManager } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { fetchServerAnswer } from '@/platform/network/serverAnswer';
import {
  emitServerHealthy,
  getDetectedSystemMaintenance,
  subscribeSystemMaintenance,
} from '@/session/eventChannels';

export const HEALTH_PROBE_INTERVAL_MS = 15_000;
/** One that hangs would keep the next from being sent. */
const HEALTH_PROBE_WAIT_MS = 10_000;

let isInstalled = false;

/** From here on the query cache waits until the learning server has answered anything. */
export function installNetworkRecovery(): void {
  if (isInstalled) return;
  isInstalled = true;
  onlineManager.setOnline(false);
}

/** A lost probe, or a health check that is ill alone, must not close the pages of a server that answers. */
const isServerThere = async () =>
  (await isAnsweredWell('/health')) ||
  (!getDetectedSystemMaintenance()?.active && (await isAnsweredWell('/app-version/status')));

const isAnsweredWell = (path: string) =>
  fetchServerAnswer(buildMobileApiUrl(path), { timeoutMs: HEALTH_PROBE_WAIT_MS }).then(
    ({ ok }) => ok,
    () => false,
  );

/** Asks after the server's health: now, on each return to the foreground, and regularly while there. */
export function startHealthProbes(): () => void {
  let isStopped = false;
  let isRunning = false;
  let isWanted = false;
  let isActive = AppState.currentState === 'active';

  const probe = async () => {
    isWanted = true;
    if (isRunning) return;
    isRunning = true;
    // However often a probe was asked for during a slow one, a single further one follows.
    while (isWanted && !isStopped) {
      isWanted = false;
      const isHealthy = await isServerThere();
      if (isStopped) break;
      onlineManager.setOnline(isHealthy);
      if (isHealthy) emitServerHealthy();
    }
    isRunning = false;
  };

  void probe();
  const timer = setInterval(() => isActive && void probe(), HEALTH_PROBE_INTERVAL_MS);
  const subscription = AppState.addEventListener('change', (state) => {
    isActive = state === 'active';
    focusManager.setFocused(isActive);
    if (isActive) void probe();
  });

  // Probes fail during maintenance too; once it is over, the screens must not wait for the next one.
  let isUnderMaintenance = getDetectedSystemMaintenance()?.active ?? false;
  const unsubscribe = subscribeSystemMaintenance(({ active }) => {
    if (isUnderMaintenance && !active) void probe();
    isUnderMaintenance = active;
  });

  return () => {
    isStopped = true;
    clearInterval(timer);
    subscription.remove();
    unsubscribe();
  };
}
