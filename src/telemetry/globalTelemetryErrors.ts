import { sanitizeTelemetryStack } from '@/contracts';
import { subscribeUncaughtErrors, subscribeUnhandledRejections } from '@/platform/uncaughtErrors';
import { getTelemetryScreenName, trackError } from './telemetry';

let isInstalled = false;

/** From here on, errors that nobody caught are reported: where they arose, and nothing of what they say. */
export function installGlobalTelemetryErrors(): void {
  if (isInstalled) return;
  isInstalled = true;

  subscribeUncaughtErrors((caught, isFatal) => {
    const error = new Error('Unhandled script error');
    error.stack = caught instanceof Error ? sanitizeTelemetryStack(caught.stack) : undefined;
    report(error, isFatal ? 'fatal' : 'error');
  });
  subscribeUnhandledRejections(() => report(new Error('Unhandled asynchronous failure'), 'error'));
}

function report(error: Error, severity: 'fatal' | 'error') {
  try {
    trackError({ error, severity, screenName: getTelemetryScreenName() });
  } catch {
    // An error here would be reported as well, and the next one too.
  }
}
