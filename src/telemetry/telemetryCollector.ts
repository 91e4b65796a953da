import type { TelemetryEventType, TelemetryScreenName } from '@/contracts';
import { getMobileApiBaseUrl } from '@/platform/network/apiBaseUrl';
import { keyValueStore as deviceKeyValueStore } from '@/platform/storage/keyValueStore';
import { createSerialQueue } from '@/platform/serialQueue';
import { readAuthTokens as readStoredAuthTokens } from '@/storage/secureRecords';
import { getTelemetryEventStoreKey, TELEMETRY_NAMESPACES, type TelemetryQueueName } from './telemetryData';
import { createTelemetryEventStore } from './telemetryEventStore';

export type TelemetryEvent = {
  eventId: string;
  occurredAt: string;
  sessionId: string;
  appVersion: string;
  buildNumber: string;
  /** The collector gets this name from every phone. */
  platform: 'android';
  eventType: TelemetryEventType;
  eventName: string;
  actionName?: string;
  severity?: 'fatal' | 'error' | 'network';
  screenName?: TelemetryScreenName;
  message?: string;
  stack?: string;
  properties: Record<string, unknown>;
  deviceId?: string;
};

export type TelemetryCollectorAdapter = {
  /** Done once the event is stored. */
  track: (queue: TelemetryQueueName, event: TelemetryEvent) => Promise<void>;
  flush: (queue: TelemetryQueueName) => Promise<void>;
  identify: (userId: string | null) => Promise<void>;
  /** Forgets who is tracked and what wasn't sent. */
  reset: () => Promise<void>;
};

const QUEUE_SETTINGS = {
  regular: { bufferSize: 10, maxEvents: 900 },
  critical: { bufferSize: 1, maxEvents: 100 },
};

const SCHEMA_VENDOR = process.env.EXPO_PUBLIC_TELEMETRY_SCHEMA_VENDOR?.trim() || 'cn.brisvanel';
const EVENT_SCHEMA = `iglu:${SCHEMA_VENDOR}/mobile_event/jsonschema/1-0-0`;

/** The learning server's own origin. The events' path there is fixed, so the API must have its usual one. */
export function getTelemetryCollectorEndpoint(apiBaseUrl: string): string {
  const { origin, pathname, search, hash } = new URL(apiBaseUrl);
  if (!/^\/api\/v1\/?$/.test(pathname) || search || hash) {
    throw new Error('Telemetry API base URL must use the exact /api/v1 path');
  }
  return origin;
}

/** One queue of events for errors, which are sent at once, and one for the rest. Operations run in order. */
export function createTelemetryCollectorAdapter({
  apiBaseUrl = getMobileApiBaseUrl(),
  readAuthTokens = readStoredAuthTokens,
  keyValueStore = deviceKeyValueStore,
} = {}): TelemetryCollectorAdapter {
  const inTurn = createSerialQueue();
  const customHeaders: Record<string, string> = {};
  const createStore = (queue: TelemetryQueueName) =>
    createTelemetryEventStore(
      getTelemetryEventStoreKey(queue),
      QUEUE_SETTINGS[queue].maxEvents,
      keyValueStore,
    );
  const stores = { regular: createStore('regular'), critical: createStore('critical') };

  async function refreshAuthorization() {
    const { accessToken } = await readAuthTokens();
    if (accessToken) customHeaders.Authorization = `Bearer ${accessToken}`;
    else delete customHeaders.Authorization;
  }

  /** Takes up no other: somebody else may have signed in already. */
  async function dropRevokedToken() {
    const { accessToken } = await readAuthTokens();
    if (customHeaders.Authorization !== `Bearer ${accessToken}`) delete customHeaders.Authorization;
  }

  const trackers = inTurn(async () => {
    const endpoint = getTelemetryCollectorEndpoint(apiBaseUrl);
    await refreshAuthorization();
    // Loaded on demand: a build that records nothing has no use for the library.
    const { createTelemetryTracker } = await import('./telemetryTracker');
    const createTracker = (queue: TelemetryQueueName) =>
      createTelemetryTracker({
        endpoint,
        customHeaders,
        namespace: TELEMETRY_NAMESPACES[queue],
        bufferSize: QUEUE_SETTINGS[queue].bufferSize,
        eventStore: stores[queue],
      });
    return { regular: createTracker('regular'), critical: createTracker('critical') };
  });
  // Whatever needs the trackers fails with them.
  trackers.catch(() => {});

  async function send(queue: TelemetryQueueName) {
    await stores[queue].waitForLatestAdd();
    await (await trackers)[queue].flush();
  }

  async function setUserId(userId: string) {
    const { regular, critical } = await trackers;
    regular.setUserId(userId);
    critical.setUserId(userId);
  }

  return {
    track: (queue, event) =>
      inTurn(async () => {
        (await trackers)[queue].track(EVENT_SCHEMA, event);
        await stores[queue].waitForLatestAdd();
      }),
    flush: (queue) => inTurn(() => send(queue)),
    identify: (userId) =>
      inTurn(async () => {
        // Signing out revokes the last learner's token. Events that were refused with it would be lost.
        if (userId === null) await dropRevokedToken();
        // What waits is the last learner's, and must not go out with the next one's token.
        await Promise.allSettled([send('regular'), send('critical')]);
        await refreshAuthorization();
        await setUserId(userId ?? '');
      }),
    reset: () =>
      inTurn(async () => {
        delete customHeaders.Authorization;
        await Promise.all([stores.regular.clear(), stores.critical.clear()]);
        await setUserId('');
      }),
  };
}
