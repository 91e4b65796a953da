import { keyValueStore } from '@/platform/storage/keyValueStore';
import { readDeviceToken, saveDeviceToken } from '@/storage/secureRecords';
import { getTelemetryScreenName, resetTelemetry, setTelemetryScreenName } from './telemetry';
import { clearDisabledTelemetryData, PERSISTED_TELEMETRY_QUEUE_KEYS } from './telemetryData';

test('what an earlier run left behind is removed', async () => {
  await saveDeviceToken('device');
  for (const key of PERSISTED_TELEMETRY_QUEUE_KEYS) await keyValueStore.setItem(key, '[{}]');
  await resetTelemetry();
  expect(PERSISTED_TELEMETRY_QUEUE_KEYS).toHaveLength(4);
  expect(await Promise.all(PERSISTED_TELEMETRY_QUEUE_KEYS.map(keyValueStore.getItem))).toEqual(
    Array(4).fill(null),
  );
  expect(await readDeviceToken()).toBeNull();
});

test('a device that refuses the removal stops nobody', async () => {
  const refuse = () => Promise.reject(new Error('storage is locked'));
  await expect(clearDisabledTelemetryData({ setItem: refuse }, refuse)).resolves.toBeUndefined();
});

test.each([
  { name: ' dictionary-search ', kept: 'dictionary-search' },
  { name: 'Dictionary', kept: 'unknown' },
  { name: 'поиск', kept: 'unknown' },
])('the screen "$name" is known as $kept', ({ name, kept }) => {
  setTelemetryScreenName(name);
  expect(getTelemetryScreenName()).toBe(kept);
});
