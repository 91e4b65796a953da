import { keyValueStore } from '@/platform/storage/keyValueStore';
import {
  lockPrivacyNetworkForSession,
  unlockPrivacyNetworkForSession,
} from '@/platform/network/privacyNetwork';
import { clearAuthTokens, saveAuthTokens } from '@/storage/secureRecords';
import { PERSISTED_TELEMETRY_QUEUE_KEYS } from './telemetryData';

type SentEvent = Record<string, unknown> & { userId?: string };

let telemetry: typeof import('./telemetry');
let requests: { url: string; authorization: string | null; events: SentEvent[] }[];
let isServerDown: boolean;

const sentEvents = () => requests.flatMap(({ events }) => events);
const waitMs = (duration: number) => jest.advanceTimersByTimeAsync(duration);

beforeAll(async () => {
  process.env.EXPO_PUBLIC_TELEMETRY = '1';
  telemetry = await import('./telemetry');
});

beforeEach(async () => {
  jest.useFakeTimers();
  unlockPrivacyNetworkForSession();
  isServerDown = false;
  requests = [];
  globalThis.fetch = async (input) => {
    const request = input as Request;
    if (isServerDown) throw new TypeError('Network request failed');
    const { data } = await request.json();
    requests.push({
      url: request.url,
      authorization: request.headers.get('Authorization'),
      events: data.map((payload: { uid?: string; ue_pr: string }) => ({
        ...JSON.parse(payload.ue_pr).data.data,
        userId: payload.uid,
      })),
    });
    return new Response('{}');
  };
  await clearAuthTokens();
  await telemetry.resetTelemetry();
});

test('opened screens and actions are sent together: the tenth at once, a few after 15 s of quiet', async () => {
  for (let count = 1; count <= 9; count += 1) telemetry.trackScreenView({ screenName: 'reading' });
  await waitMs(14_000);
  expect(requests).toEqual([]);
  telemetry.trackAction({ actionName: ' wordbook.study.start ', properties: { mode: 'radio', book: 'мой' } });
  telemetry.trackAction({ actionName: 'dictionary.external.open' });
  await waitMs(100);
  expect(requests.map(({ url, events }) => [new URL(url).pathname, events.length])).toEqual([
    ['/api/v1/telemetry/events', 10],
  ]);
  expect(sentEvents()[9]).toMatchObject({ screenName: 'unknown', properties: { mode: 'radio' } });

  telemetry.trackScreenLeave({ screenName: 'reading', durationMs: -5 });
  await waitMs(14_900);
  expect(requests).toHaveLength(1);
  await waitMs(200);
  expect(sentEvents()[10]).toMatchObject({ eventName: 'screen.leave', properties: { durationMs: 0 } });
});

test('an error is sent at once, and says where it arose but not what it says', async () => {
  const error = new TypeError('anna@example.com has no token=geheim');
  error.stack = `${error}\n    at login (address at /data/anna/index.android.bundle:1:2345)`;
  telemetry.trackError({ error, severity: 'fatal', screenName: 'profile' });
  telemetry.trackError({ error: 'anna', severity: 'error' });
  await waitMs(100);
  expect(sentEvents()).toMatchObject([
    {
      message: 'TypeError: application-error',
      stack: 'at <frame> (index.android.bundle:1:2345)',
      severity: 'fatal',
      screenName: 'profile',
    },
    { message: 'Error: application-error' },
  ]);
  expect(JSON.stringify(requests)).not.toMatch(/anna|geheim|login/);
});

test('while the server is down events wait, and arrive once', async () => {
  isServerDown = true;
  for (let count = 0; count < 120; count += 1) telemetry.trackScreenView({ screenName: 'home' });
  telemetry.trackError({ error: new Error(), severity: 'network' });
  await waitMs(60_000);
  isServerDown = false;
  await telemetry.flush();
  await telemetry.flush();
  expect(new Set(sentEvents().map(({ eventId }) => eventId)).size).toBe(121);
  expect(sentEvents()).toHaveLength(121);
  expect(Math.max(...requests.map(({ events }) => events.length))).toBe(50);
});

test('nothing is sent without consent', async () => {
  lockPrivacyNetworkForSession();
  telemetry.trackError({ error: new Error(), severity: 'error' });
  await waitMs(60_000);
  expect(requests).toEqual([]);
});

test('the token goes along only while somebody is signed in', async () => {
  const trackAs = async (userId: string | null) => {
    telemetry.identify(userId);
    telemetry.trackError({ error: new Error(), severity: 'error' });
    await waitMs(100);
  };
  await trackAs(null);
  await saveAuthTokens({ accessToken: 'abc' });
  await trackAs('anna');
  await clearAuthTokens();
  await trackAs(null);
  expect(requests.map(({ authorization, events }) => [authorization, events[0]?.userId])).toEqual([
    [null, undefined],
    ['Bearer abc', 'anna'],
    [null, undefined],
  ]);
});

test('what a learner did last goes out with that learner’s token', async () => {
  await saveAuthTokens({ accessToken: 'abc' });
  telemetry.identify('anna');
  telemetry.trackScreenView({ screenName: 'home' });
  await waitMs(100);
  await saveAuthTokens({ accessToken: 'xyz' });
  telemetry.identify('boris');
  await waitMs(60_000);
  expect(requests).toMatchObject([{ authorization: 'Bearer abc', events: [{ userId: 'anna' }] }]);
});

test.each([
  { moment: 'signing out has revoked it', goOn: async () => telemetry.identify(null) },
  {
    moment: 'the next learner has signed in',
    goOn: async () => {
      telemetry.identify(null);
      await saveAuthTokens({ accessToken: 'xyz' });
      telemetry.identify('boris');
    },
  },
])('what a learner did last goes out without a token once $moment', async ({ goOn }) => {
  await saveAuthTokens({ accessToken: 'abc' });
  telemetry.identify('anna');
  telemetry.trackScreenView({ screenName: 'home' });
  await waitMs(100);
  await clearAuthTokens();
  await goOn();
  await waitMs(60_000);
  expect(requests).toMatchObject([{ authorization: null, events: [{ userId: 'anna' }] }]);
});

test('a reset discards what waits; what follows comes from another device and session', async () => {
  const trackAndRead = async () => {
    telemetry.trackError({ error: new Error(), severity: 'error' });
    await waitMs(100);
    return sentEvents().at(-1)!;
  };
  const before = await trackAndRead();
  telemetry.trackScreenView({ screenName: 'home' });
  const reset = telemetry.resetTelemetry();
  telemetry.trackScreenView({ screenName: 'home' });
  await reset;
  expect(await Promise.all(PERSISTED_TELEMETRY_QUEUE_KEYS.map(keyValueStore.getItem))).toEqual(
    Array(4).fill(null),
  );
  await waitMs(60_000);
  const after = await trackAndRead();
  expect(sentEvents()).toHaveLength(2);
  expect(after.deviceId).not.toBe(before.deviceId);
  expect(after.sessionId).not.toBe(before.sessionId);
});
