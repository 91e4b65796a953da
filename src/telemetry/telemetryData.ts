import { keyValueStore as deviceKeyValueStore } from '@/platform/storage/keyValueStore';
import type { KeyValueStore } from '@/platform/storage/keyValueStore.types';
import { clearDeviceToken as clearStoredDeviceToken } from '@/storage/secureRecords';

export const TELEMETRY_QUEUE_NAMES = ['regular', 'critical'] as const;
export type TelemetryQueueName = (typeof TELEMETRY_QUEUE_NAMES)[number];
export const TELEMETRY_NAMESPACES = { regular: 'brisvanel_regular', critical: 'brisvanel_critical' } as const;

/** Where the events of a queue wait to be sent. */
export function getTelemetryEventStoreKey(queue: TelemetryQueueName): string {
  return `snowplow_${TELEMETRY_NAMESPACES[queue]}`;
}

/** The events of both queues, and the sessions that earlier versions kept beside them. */
export const PERSISTED_TELEMETRY_QUEUE_KEYS = TELEMETRY_QUEUE_NAMES.flatMap((queue) => {
  const eventStoreKey = getTelemetryEventStoreKey(queue);
  return [eventStoreKey, `${eventStoreKey}_session`];
});

type ClearableStore = Pick<KeyValueStore, 'setItem'> & Partial<Pick<KeyValueStore, 'removeItem'>>;

/** Never fails: what can't be removed now is removed at the next start. */
export async function clearPersistedTelemetryQueues(
  keyValueStore: ClearableStore = deviceKeyValueStore,
): Promise<void> {
  await Promise.allSettled(
    PERSISTED_TELEMETRY_QUEUE_KEYS.map(async (key) =>
      keyValueStore.removeItem ? keyValueStore.removeItem(key) : keyValueStore.setItem(key, '[]'),
    ),
  );
}

/** Removes what an earlier run may have left: queues and device token. Never fails. */
export async function clearDisabledTelemetryData(
  keyValueStore?: ClearableStore,
  clearDeviceToken: () => Promise<void> = clearStoredDeviceToken,
): Promise<void> {
  await Promise.allSettled([clearPersistedTelemetryQueues(keyValueStore), clearDeviceToken()]);
}
