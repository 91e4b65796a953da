import { clearDisabledTelemetryData } from './telemetryData';

/** Fixed at build time. While it is false nothing is recorded, stored or sent. */
export const TELEMETRY_COLLECTOR_ENABLED: boolean = false;

type Properties = Record<string, unknown>;

export function trackScreenView(_view: { screenName: string; properties?: Properties }): void {}

export function trackScreenLeave(_view: { screenName: string; durationMs: number }): void {}

export function trackAction(_action: {
  actionName: string;
  screenName?: string;
  properties?: Properties;
}): void {}

export function trackError(_failure: {
  error: unknown;
  severity: 'fatal' | 'error' | 'network';
  screenName?: string;
  properties?: Properties;
}): void {}

/** Sends what is queued. */
export async function flush(): Promise<void> {}

export function identify(_userId: string | null): void {}

/** Ends the current telemetry identity. */
export function resetTelemetry(): Promise<void> {
  return clearDisabledTelemetryData();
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
