import { onlineManager } from '@tanstack/react-query';
import * as v from 'valibot';
import {
  lockPrivacyNetworkForSession,
  unlockPrivacyNetworkForSession,
} from '@/platform/network/privacyNetwork';
import { readAuthTokens } from '@/storage/secureRecords';
import { answerRequests } from '../../test/answerRequests';
import { listOf } from './answers';
import { createApiClient, MobileApiError } from './apiClient';
import { authenticatedFetch, connectSessionStore } from './authenticatedFetch';
import {
  publishSystemMaintenanceStatus,
  subscribeAuthSessionExpired,
  subscribeSystemMaintenance,
} from './eventChannels';
import { mobileApiFetch } from './mobileApiFetch';
import { isAnswered, MobileAuthRequiredError } from './requestErrors';
import { replaceStoredSession } from './storedSession';

class MobileTeaApiError extends MobileApiError {}

const teaApi = createApiClient({
  errorClass: MobileTeaApiError,
  noAnswerMessage: (url) => `无法连接茶馆：${url}`,
  refusalMessage: '茶馆请求失败。',
});

let currentToken: string | null;
const expireSession = jest.fn();
const showExpiry = jest.fn();
const announceMaintenance = jest.fn();
subscribeAuthSessionExpired(showExpiry);
subscribeSystemMaintenance(announceMaintenance);

beforeEach(async () => {
  publishSystemMaintenanceStatus({ active: false, message: null, updatedAt: null });
  jest.clearAllMocks();
  unlockPrivacyNetworkForSession();
  currentToken = 'old-token';
  connectSessionStore({ readAccessToken: () => currentToken, readUserId: () => 'learner', expireSession });
  await replaceStoredSession({ accessToken: 'old-token' });
});

test('before consent nothing is sent', async () => {
  const requests = answerRequests(() => ({}));
  lockPrivacyNetworkForSession();
  await expect(mobileApiFetch('https://tea.test/menu')).rejects.toMatchObject({
    code: 'PRIVACY_CONSENT_REQUIRED',
  });
  expect(requests).toEqual([]);
});

test('a caller may choose the content type of a signed-in request, never its token', async () => {
  const requests = answerRequests(() => ({}));
  await authenticatedFetch('old-token', 'https://tea.test/menu', {
    headers: { 'content-type': 'text/plain', authorization: 'Bearer stolen' },
  });
  expect(requests[0]?.headers).toMatchObject({
    'content-type': 'text/plain',
    authorization: 'Bearer old-token',
  });
});

test.each([
  { status: 503, updatedAt: '2027-01-01T08:00:00Z', announcements: 1 },
  { status: 503, updatedAt: null, announcements: 0 },
  { status: 500, updatedAt: '2027-01-01T08:00:00Z', announcements: 0 },
])(
  'a $status dated $updatedAt announces maintenance $announcements times',
  async ({ status, updatedAt, announcements }) => {
    const maintenance = { active: true, message: '升级中', updatedAt };
    const body = { statusCode: 503, code: 'system_maintenance', message: '升级中', maintenance };
    answerRequests(() => ({ status, body }));
    const response = await mobileApiFetch('https://tea.test/menu');
    expect(announceMaintenance).toHaveBeenCalledTimes(announcements);
    expect(await response.json()).toEqual(body);
  },
);

test.each([
  { answer: {}, isThere: true, because: 'it has answered' },
  { answer: { status: 500 }, isThere: false, because: 'it is ill' },
  { answer: buildHotelPage(), isThere: false, because: 'somebody else has answered' },
])(
  'after an outage the server is taken to be there: $isThere, since $because',
  async ({ answer, isThere }) => {
    onlineManager.setOnline(false);
    answerRequests(() => answer);
    await mobileApiFetch('https://tea.test/menu');
    expect(onlineManager.isOnline()).toBe(isThere);
  },
);

test('what the server says during maintenance opens no pages', async () => {
  publishSystemMaintenanceStatus({ active: true, message: '升级中', updatedAt: null });
  onlineManager.setOnline(false);
  answerRequests(() => ({}));
  await mobileApiFetch('https://tea.test/maintenance');
  expect(onlineManager.isOnline()).toBe(false);
});

describe('a refused token', () => {
  test.each([401, 403])('ends the session (%d)', async (status) => {
    answerRequests(() => ({ status, body: { message: '账号在别处登录。' } }));
    const failure = await teaApi.fetchAnswer('/tea', { accessToken: 'old-token' }).catch((error) => error);

    expect(failure).toBeInstanceOf(MobileAuthRequiredError);
    expect(failure).toMatchObject({ status: 401, message: '账号在别处登录。' });
    expect(await readAuthTokens()).toEqual({ accessToken: null });
    expect(expireSession).toHaveBeenCalledTimes(1);
    expect(showExpiry).toHaveBeenCalledWith({ message: '账号在别处登录。' });
  });

  test.each([
    { who: 'has signed out', stored: null, held: null },
    { who: 'is being signed in anew', stored: 'new-token', held: null },
    { who: 'has signed in anew', stored: 'new-token', held: 'new-token' },
  ])('means nothing to a learner who $who since', async ({ stored, held }) => {
    answerRequests(async () => {
      await replaceStoredSession(stored ? { accessToken: stored } : null);
      currentToken = held;
      return { status: 401 };
    });
    await expect(authenticatedFetch('old-token', 'https://tea.test/menu')).rejects.toThrow(
      '登录已失效，请重新登录。',
    );
    expect(await readAuthTokens()).toEqual({ accessToken: stored });
    expect(expireSession).not.toHaveBeenCalled();
    expect(showExpiry).not.toHaveBeenCalled();
  });

  test('means nothing when the request itself was sent late, with the token of a session that is over', async () => {
    currentToken = 'new-token';
    answerRequests(() => ({ status: 401 }));
    await expect(authenticatedFetch('old-token', 'https://tea.test/menu')).rejects.toThrow();
    expect(expireSession).not.toHaveBeenCalled();
  });
});

describe('a failed call throws its feature’s error', () => {
  test('when no answer comes', async () => {
    const lostConnection = new TypeError('Network request failed');
    answerRequests(() => Promise.reject(lostConnection));
    const failure = await teaApi.fetchAnswer('/tea', { query: { cup: 2 } }).catch((error) => error);
    expect(failure).toBeInstanceOf(MobileTeaApiError);
    expect(failure).toMatchObject({
      message: '无法连接茶馆：http://localhost:3000/api/v1/tea?cup=2',
      status: 0,
      code: 'network-error',
      cause: lostConnection,
    });
  });

  test.each([
    { silence: 'from the start', answer: () => new Promise<never>(() => {}), waitMs: 20_000 },
    { silence: 'in the middle of its answer', answer: () => startAnswer(), waitMs: 60_000 },
  ])('when the server keeps silent $silence', async ({ answer, waitMs }) => {
    jest.useFakeTimers();
    answerRequests(answer);
    const call = teaApi.fetchJson('/tea', { schema: v.unknown() }).catch((error) => error);
    await jest.advanceTimersByTimeAsync(waitMs);
    expect(await call).toMatchObject({ status: 0, code: 'network-error' });
    jest.useRealTimers();
  });

  test.each([
    {
      answer: { status: 429, body: { message: '慢一点。', code: 'too-fast', retryAfter: 30 } },
      error: { status: 429, message: '慢一点。', code: 'too-fast', retryAfter: 30 },
    },
    {
      answer: new Response('<h1>Bad gateway</h1>', { status: 502 }),
      error: { status: 502, message: '茶馆请求失败。', code: undefined },
    },
  ])('when the server refuses: $error.message', async ({ answer, error }) => {
    answerRequests(() => answer);
    await expect(teaApi.fetchAnswer('/tea')).rejects.toMatchObject(error);
  });

  test.each([200, 403, 404])(
    'when a page for browsers stands in for the answer, with the status %d: nobody knows of the request then',
    async (status) => {
      answerRequests(() => buildHotelPage(status));
      const call = teaApi.fetchAnswer('/tea', { method: 'POST', accessToken: 'old-token' });
      const failure = await call.catch((error) => error);
      expect(failure).toMatchObject({ status: 502, message: '茶馆请求失败。' });
      expect(isAnswered(failure)).toBe(false);
      expect(expireSession).not.toHaveBeenCalled();
    },
  );

  test.each([
    { answer: new Response('<h1>Welcome to our hotel</h1>') },
    { answer: { body: [] } },
    { answer: { body: {} } },
    { answer: { body: { teas: null } } },
    { answer: { body: { teas: [{ kinds: [] }, null] } } },
  ])('when the answer $answer has no list of teas', async ({ answer }) => {
    answerRequests(() => answer);
    const schema = v.object({ teas: listOf(v.object({ name: v.string() })) });
    const failure = await teaApi.fetchJson('/tea', { schema }).catch((error) => error);
    expect(failure).toBeInstanceOf(MobileTeaApiError);
    expect(failure).toMatchObject({ status: 200, message: '茶馆请求失败。' });
  });

  test.each([
    { moment: 'before', answer: () => new Promise<never>(() => {}) },
    { moment: 'during', answer: () => startAnswer() },
  ])('but a call cancelled $moment its answer stays what it is', async ({ answer }) => {
    answerRequests(answer);
    const controller = new AbortController();
    const call = teaApi.fetchJson('/tea', { schema: v.unknown(), signal: controller.signal });
    await new Promise(setImmediate);
    controller.abort();
    await expect(call).rejects.toMatchObject({ name: 'AbortError' });
  });
});

test.each([
  { failure: { status: 0, code: 'network-error' }, answered: false, because: 'no answer came' },
  { failure: { status: 504 }, answered: false, because: 'a gateway waited in vain' },
  { failure: { status: 500 }, answered: false, because: 'the server may have broken down after the work' },
  { failure: new MobileAuthRequiredError(), answered: false, because: 'the next session repeats it' },
  { failure: { status: 503, code: 'system_maintenance' }, answered: false, because: 'it is put off' },
  {
    failure: { status: 503, code: 'not-configured' },
    answered: true,
    because: 'the server says why it refuses',
  },
  { failure: { status: 429 }, answered: true, because: 'it is refused' },
  { failure: { status: 200, code: 'job-failed' }, answered: true, because: 'the work itself has failed' },
  { failure: new Error('EMPTY_RESULT'), answered: true, because: 'an answer is there, and no use' },
])('$failure counts as answered: $answered, since $because', ({ failure, answered }) => {
  expect(isAnswered(failure)).toBe(answered);
});

/** Of a connection that has gone silent: its text never ends. */
function startAnswer(): Response {
  return Object.assign(new Response(), { text: () => new Promise<never>(() => {}) });
}

function buildHotelPage(status = 200): Response {
  const headers = { 'Content-Type': 'text/html; charset=utf-8' };
  return new Response('<h1>Welcome to our hotel</h1>', { status, headers });
}
