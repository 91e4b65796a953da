import type { SystemMaintenanceStatus } from '@/contracts';

/** Events for the one place that shows them. `cause` is the failure itself, `scope` names where it arose. */
export type AppErrorEvent = { message: string; cause?: unknown; scope?: string };
export type AuthSessionExpiredEvent = {
  message: string;
  /** The learner had asked for the account's deletion, and never heard the answer. */
  isDeviceCleared?: boolean;
};

type Listener<Event> = (event: Event) => void;

/** Calls its listeners at once, in the order in which they subscribed. */
function createEventChannel<Event>() {
  const listeners = new Set<Listener<Event>>();
  return {
    emit(event: Event): void {
      listeners.forEach((listener) => listener(event));
    },
    subscribe(listener: Listener<Event>): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

const appErrors = createEventChannel<AppErrorEvent>();
const sessionExpiry = createEventChannel<AuthSessionExpiredEvent>();
const healthyProbes = createEventChannel<void>();
const systemMaintenance = createEventChannel<SystemMaintenanceStatus>();
let detectedSystemMaintenance: SystemMaintenanceStatus | undefined;

/** Failures that the learner should see as a toast. */
export const emitAppError = appErrors.emit;
export const subscribeAppError = appErrors.subscribe;

/** The server has ended the session. */
export const emitAuthSessionExpired = sessionExpiry.emit;
export const subscribeAuthSessionExpired = sessionExpiry.subscribe;

/** The server has answered a health probe: at the start, and every few seconds since. */
export const emitServerHealthy = healthyProbes.emit;
export const subscribeServerHealthy = healthyProbes.subscribe;

export function publishSystemMaintenanceStatus(status: SystemMaintenanceStatus): void {
  detectedSystemMaintenance = status;
  systemMaintenance.emit(status);
}
export const subscribeSystemMaintenance = systemMaintenance.subscribe;

/** The last published status, active or not. */
export function getDetectedSystemMaintenance(): SystemMaintenanceStatus | undefined {
  return detectedSystemMaintenance;
}
