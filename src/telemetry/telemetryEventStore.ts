import type { EventStore, EventStorePayload } from '@snowplow/tracker-core';
import { TELEMETRY_LIMITS } from '@/contracts';
import type { KeyValueStore } from '@/platform/storage/keyValueStore.types';
import { createSerialQueue } from '@/platform/serialQueue';

export type TelemetryEventStore = EventStore & {
  clear: () => Promise<void>;
  /** Done once the event that was added last has been written. */
  waitForLatestAdd: () => Promise<unknown>;
};

/**
 * The events that wait to be sent, oldest first. The list lives in memory and is written down after each change;
 * a device that refuses to write doesn't stop it. A full list forgets its oldest events.
 */
export function createTelemetryEventStore(
  key: string,
  maxEvents: number,
  keyValueStore: KeyValueStore,
): TelemetryEventStore {
  const inTurn = createSerialQueue();
  let events: EventStorePayload[] = [];
  let latestAdd: Promise<unknown> = inTurn(async () => {
    events = (await readEvents()).slice(-maxEvents);
  });

  async function readEvents(): Promise<EventStorePayload[]> {
    try {
      const stored: unknown = JSON.parse((await keyValueStore.getItem(key)) ?? '[]');
      return Array.isArray(stored) ? stored : [];
    } catch {
      return [];
    }
  }

  const write = () => keyValueStore.setItem(key, JSON.stringify(events)).catch(() => {});
  const getAll = () => inTurn(async () => [...events]);

  return {
    add(event) {
      const added = inTurn(async () => {
        events = [...events, event].slice(-maxEvents);
        await write();
        return events.length;
      });
      latestAdd = added;
      return added;
    },
    removeHead: (count) =>
      inTurn(async () => {
        events = events.slice(Math.max(count, 0));
        await write();
      }),
    count: () => inTurn(async () => events.length),
    getAll,
    getAllPayloads: async () => (await getAll()).map(({ payload }) => payload),
    /** Ends where a request does: the collector refuses a larger one, and the next begins with a new iterator. */
    iterator() {
      const listed = getAll().then((all) => all.slice(0, TELEMETRY_LIMITS.maxBatchEvents));
      let place = 0;
      return {
        async next() {
          const value = (await listed)[place];
          place += 1;
          return { value, done: value === undefined };
        },
      };
    },
    clear: () =>
      inTurn(async () => {
        events = [];
        await keyValueStore.removeItem(key).catch(write);
      }),
    waitForLatestAdd: () => latestAdd,
  };
}
