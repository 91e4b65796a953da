import { keyValueStore } from '@/platform/storage/keyValueStore';
import { getTelemetryCollectorEndpoint } from './telemetryCollector';
import { createTelemetryEventStore } from './telemetryEventStore';

const event = (name: number) => ({ payload: { name } });

test('a full list forgets its oldest events, when it is read and when one is added', async () => {
  await keyValueStore.setItem('events', JSON.stringify([1, 2, 3, 4, 5].map(event)));
  const store = createTelemetryEventStore('events', 3, keyValueStore);
  expect(await store.getAllPayloads()).toEqual([{ name: 3 }, { name: 4 }, { name: 5 }]);
  expect(await store.add(event(6))).toBe(3);
  await store.removeHead(1);
  expect(await keyValueStore.getItem('events')).toBe(JSON.stringify([event(5), event(6)]));
});

test('a device that neither reads nor writes still keeps events for this run', async () => {
  const refuse = () => Promise.reject(new Error('storage is locked'));
  const store = createTelemetryEventStore('events', 3, {
    getItem: refuse,
    setItem: refuse,
    removeItem: refuse,
  });
  await store.add(event(1));
  expect(await store.count()).toBe(1);
  await store.clear();
  expect(await store.count()).toBe(0);
});

test.each([
  { address: 'https://api.example.com/api/v1/', endpoint: 'https://api.example.com' },
  { address: 'http://127.0.0.1:3000/api/v1', endpoint: 'http://127.0.0.1:3000' },
  { address: 'https://api.example.com/api/v1?x=1', endpoint: undefined },
  { address: 'https://api.example.com/ru/api/v1', endpoint: undefined },
])('behind $address events go to $endpoint', ({ address, endpoint }) => {
  const read = () => getTelemetryCollectorEndpoint(address);
  if (endpoint) expect(read()).toBe(endpoint);
  else expect(read).toThrow('Telemetry API base URL must use the exact /api/v1 path');
});
