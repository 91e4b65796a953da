import { onlineManager } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../../test/answerRequests';
import { HEALTH_PROBE_INTERVAL_MS, startHealthProbes } from './networkRecovery';

beforeEach(() => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  unlockPrivacyNetworkForSession();
  onlineManager.setOnline(false);
});

test('what is asked for during a slow probe becomes one further probe, and none after stopping', async () => {
  let comeBack = () => {};
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    comeBack = () => listener('active');
    return { remove: () => {} };
  });
  const answers: (() => void)[] = [];
  const requests = answerRequests(() => new Promise((resolve) => answers.push(() => resolve({}))));

  const stop = startHealthProbes();
  comeBack();
  comeBack();
  await jest.advanceTimersByTimeAsync(9_000);
  expect(requests).toHaveLength(1);
  expect(onlineManager.isOnline()).toBe(false);

  answers.pop()?.();
  await jest.advanceTimersByTimeAsync(0);
  expect(requests).toHaveLength(2);
  expect(onlineManager.isOnline()).toBe(true);

  onlineManager.setOnline(false);
  stop();
  answers.pop()?.();
  await jest.advanceTimersByTimeAsync(2 * HEALTH_PROBE_INTERVAL_MS);
  expect(requests).toHaveLength(2);
  expect(onlineManager.isOnline()).toBe(false);
});

test('a probe that is never answered is given up, and the next one is sent', async () => {
  const requests = answerRequests(() => (requests.length === 1 ? new Promise(() => {}) : {}));
  const stop = startHealthProbes();
  await jest.advanceTimersByTimeAsync(2 * HEALTH_PROBE_INTERVAL_MS);
  stop();
  expect(onlineManager.isOnline()).toBe(true);
});

test.each([
  { trouble: 'only its health check fails', isIll: (url: string) => url.endsWith('/health'), isOnline: true },
  { trouble: 'it answers nothing well', isIll: () => true, isOnline: false },
])('the server is there unless it answers nothing well: $trouble', async ({ isIll, isOnline }) => {
  onlineManager.setOnline(!isOnline);
  answerRequests(({ url }) => ({ status: isIll(url) ? 500 : 200 }));
  const stop = startHealthProbes();
  await jest.advanceTimersByTimeAsync(0);
  stop();
  expect(onlineManager.isOnline()).toBe(isOnline);
});
