import Constants from 'expo-constants';
import {
  isAllowedTelemetryEventName,
  normalizeTelemetryErrorMessage,
  normalizeTelemetryScreenName,
  nowIso,
  sanitizeTelemetryProperties,
  sanitizeTelemetryStack,
  type TelemetryEventType,
} from '@/contracts';
import { createRandomId } from '@/platform/randomId';
import { createSerialQueue } from '@/platform/serialQueue';
import { getOrCreateDeviceToken } from '@/storage/secureRecords';
import { createTelemetryCollectorAdapter, type TelemetryEvent } from './telemetryCollector';

type Properties = Record<string, unknown>;

export type TelemetryScreenView = { screenName: string; properties?: Properties };
export type TelemetryScreenLeave = { screenName: string; durationMs: number };
export type TelemetryAction = { actionName: string; screenName?: string; properties?: Properties };
export type TelemetryFailure = {
  error: unknown;
  severity: NonNullable<TelemetryEvent['severity']>;
  screenName?: string;
  properties?: Properties;
};

export type TelemetryClient = ReturnType<typeof createTelemetryClient>;

const EVENTS_PER_FLUSH = 10;
const QUIET_BEFORE_FLUSH_MS = 15_000;
const MAX_DURATION_MS = 86_400_000;

/**
 * Makes events of what is recorded, at once and without what mustn't leave the phone; storing and sending follow
 * in their own time. Errors are sent at once, all else together.
 */
export function createTelemetryClient({
  collector = createTelemetryCollectorAdapter(),
  readDeviceId = getOrCreateDeviceToken,
} = {}) {
  const inTurn = createSerialQueue();
  const inBackground = (step: () => Promise<unknown>) => void inTurn(step).catch(() => {});
  const sessionId = createRandomId();
  const deviceId = readDeviceId().catch(createRandomId);
  let waitingEvents = 0;
  let quietTimer: ReturnType<typeof setTimeout> | undefined;

  function buildEvent(
    eventType: TelemetryEventType,
    eventName: string,
    { properties, ...details }: Partial<TelemetryEvent>,
  ): TelemetryEvent {
    return {
      eventId: createRandomId(),
      occurredAt: nowIso(),
      sessionId,
      appVersion: Constants.expoConfig?.version ?? 'unknown',
      buildNumber: String(Constants.expoConfig?.android?.versionCode ?? 'development'),
      platform: 'android',
      eventType,
      eventName,
      ...details,
      properties: sanitizeTelemetryProperties(eventType, eventName, properties),
    };
  }

  function forgetWaiting() {
    waitingEvents = 0;
    clearTimeout(quietTimer);
  }

  function flushRegular() {
    forgetWaiting();
    inBackground(() => collector.flush('regular'));
  }

  function record(event: TelemetryEvent) {
    inBackground(async () => collector.track('regular', { ...event, deviceId: await deviceId }));
    waitingEvents += 1;
    clearTimeout(quietTimer);
    if (waitingEvents === EVENTS_PER_FLUSH) flushRegular();
    else quietTimer = setTimeout(flushRegular, QUIET_BEFORE_FLUSH_MS);
  }

  return {
    trackScreenView({ screenName, properties }: TelemetryScreenView) {
      const name = normalizeTelemetryScreenName(screenName);
      record(buildEvent('screen_view', 'screen.view', { screenName: name, properties }));
    },
    trackScreenLeave({ screenName, durationMs }: TelemetryScreenLeave) {
      const wholeMs = Number.isFinite(durationMs) ? Math.round(durationMs) : 0;
      const properties = { durationMs: Math.min(Math.max(wholeMs, 0), MAX_DURATION_MS) };
      const name = normalizeTelemetryScreenName(screenName);
      record(buildEvent('screen_leave', 'screen.leave', { screenName: name, properties }));
    },
    /** An action outside the list is dropped. */
    trackAction({ actionName, screenName, properties }: TelemetryAction) {
      const eventName = actionName.trim();
      const isLifecycle = eventName === 'app.lifecycle';
      const eventType = isLifecycle ? 'app_lifecycle' : 'ui_action';
      if (!isAllowedTelemetryEventName(eventType, eventName)) return;
      const name = normalizeTelemetryScreenName(screenName);
      const action = isLifecycle ? {} : { actionName: eventName };
      record(buildEvent(eventType, eventName, { ...action, screenName: name, properties }));
    },
    trackError({ error, severity, screenName, properties }: TelemetryFailure) {
      const { name, stack } = error instanceof Error ? error : { name: 'Error', stack: undefined };
      const event = buildEvent('app_error', 'app.error', {
        severity,
        screenName: screenName === undefined ? undefined : normalizeTelemetryScreenName(screenName),
        message: normalizeTelemetryErrorMessage(name),
        stack: sanitizeTelemetryStack(stack),
        properties,
      });
      inBackground(async () => {
        await collector.track('critical', { ...event, deviceId: await deviceId });
        await collector.flush('critical');
      });
    },
    async flush() {
      forgetWaiting();
      await inTurn(() => Promise.all([collector.flush('regular'), collector.flush('critical')]));
    },
    identify: (userId: string | null) => inBackground(() => collector.identify(userId)),
    reset() {
      forgetWaiting();
      return inTurn(collector.reset);
    },
  };
}
