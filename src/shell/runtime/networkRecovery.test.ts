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
  const answers: (() => void)[] = [];
  const requests = answerRequests(() => new Promise((resolve) => answers.push(() => resolve({}))));

  const stop = startHealthProbes();
  await jest.advanceTimersByTimeAsync(1.9 * HEALTH_PROBE_INTERVAL_MS);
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
