import { readScriptedDevice } from '@/platform/scriptedDevice';
import {
  createTelemetryClient,
  type TelemetryAction,
  type TelemetryClient,
  type TelemetryFailure,
  type TelemetryScreenLeave,
  type TelemetryScreenView,
} from './telemetryClient';
import { clearDisabledTelemetryData } from './telemetryData';

/** Fixed at build time. While it is false nothing is recorded, stored or sent. */
export const TELEMETRY_COLLECTOR_ENABLED =
  process.env.EXPO_PUBLIC_TELEMETRY === '1' || readScriptedDevice().isTelemetryBuild === true;

let client: TelemetryClient | undefined;
let reset: Promise<void> | undefined;

/** Nobody while telemetry is switched off, or its identity is ending. */
function getRecorder(): TelemetryClient | undefined {
  if (!TELEMETRY_COLLECTOR_ENABLED || reset) return undefined;
  client ??= createTelemetryClient();
  return client;
}

export function trackScreenView(view: TelemetryScreenView): void {
  getRecorder()?.trackScreenView(view);
}

export function trackScreenLeave(view: TelemetryScreenLeave): void {
  getRecorder()?.trackScreenLeave(view);
}

export function trackAction(action: TelemetryAction): void {
  getRecorder()?.trackAction(action);
}

export function trackError(failure: TelemetryFailure): void {
  getRecorder()?.trackError(failure);
}

/** Sends what is queued. */
export async function flush(): Promise<void> {
  await (reset ?? getRecorder()?.flush());
}

export function identify(userId: string | null): void {
  getRecorder()?.identify(userId);
}

/** Ends the current telemetry identity: what wasn't sent is gone, and what follows comes from another device. */
export function resetTelemetry(): Promise<void> {
  if (!TELEMETRY_COLLECTOR_ENABLED) return clearDisabledTelemetryData();
  reset ??= endIdentity().finally(() => (reset = undefined));
  return reset;
}

async function endIdentity(): Promise<void> {
  const ended = client;
  client = undefined;
  await ended?.reset().catch(() => {});
  await clearDisabledTelemetryData();
}

let currentScreenName = 'unknown';

export function setTelemetryScreenName(name: string): void {
  const trimmed = name.trim();
  currentScreenName = /^[a-z][a-z\d-]{0,127}$/.test(trimmed) ? trimmed : 'unknown';
}

/** The screen in view, for errors that don't know theirs. */
export function getTelemetryScreenName(): string {
  return currentScreenName;
}

/** Whether the screen shows the failure of its query or mutation itself. */
export function shouldSuppressGlobalQueryError(meta?: Record<string, unknown>): boolean {
  return Boolean(meta?.suppressGlobalError);
}
