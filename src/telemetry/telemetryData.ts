import { keyValueStore as deviceKeyValueStore } from '@/platform/keyValueStore';
import type { KeyValueStore } from '@/platform/keyValueStore.types';
import { clearDeviceToken as clearStoredDeviceToken } from '@/storage/secureRecords';

export const TELEMETRY_QUEUE_NAMES = ['regular', 'critical'] as const;
export const TELEMETRY_NAMESPACES = { regular: 'brisvanel_regular', critical: 'brisvanel_critical' } as const;

/** The event tracker keeps its events and its session under these keys. */
export const PERSISTED_TELEMETRY_QUEUE_KEYS = TELEMETRY_QUEUE_NAMES.flatMap((queue) => {
  const eventStoreKey = `snowplow_${TELEMETRY_NAMESPACES[queue]}`;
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
