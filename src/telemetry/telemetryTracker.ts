import {
  buildSelfDescribingEvent,
  newEmitter,
  payloadJsonProcessor,
  version,
  type EventStore,
} from '@snowplow/tracker-core';
import { TELEMETRY_LIMITS } from '@/contracts';
import { assertPrivacyNetworkAllowed } from '@/platform/network/privacyNetwork';
import { createRandomId } from '@/platform/randomId';

type TrackerSettings = {
  namespace: string;
  /** Origin of the collector. */
  endpoint: string;
  /** Read anew for each request. */
  customHeaders: Record<string, string>;
  /** As soon as so many events wait, they are sent. */
  bufferSize: number;
  eventStore: EventStore;
};

/**
 * Sends the events of one queue and keeps those that fail. The library's own tracker would name events by a
 * random source that phones lack, so of the library only its sender is used.
 */
export function createTelemetryTracker({ namespace, ...sending }: TrackerSettings) {
  const emitter = newEmitter({
    ...sending,
    postPath: '/api/v1/telemetry/events',
    maxPostBytes: TELEMETRY_LIMITS.maxRequestBodyBytes,
    credentials: 'omit',
    customFetch: async (request) => {
      assertPrivacyNetworkAllowed();
      return fetch(request);
    },
  });
  let trackedUserId = '';

  return {
    /** Hands the event to the store at once. */
    track(schema: string, data: Record<string, unknown>): void {
      const payload = buildSelfDescribingEvent({ event: { schema, data } });
      payload.withJsonProcessor(payloadJsonProcessor(false));
      payload.addDict({
        eid: createRandomId(),
        dtm: String(Date.now()),
        tv: `js-${version}`,
        tna: namespace,
        aid: 'brisvanel-mobile',
        p: 'mob',
        uid: trackedUserId,
      });
      void emitter.input(payload.build());
    },
    flush: emitter.flush,
    setUserId: (userId: string) => void (trackedUserId = userId),
  };
}
