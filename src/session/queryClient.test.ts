import { MutationObserver, onlineManager, QueryObserver } from '@tanstack/react-query';
import { MobileApiError } from './apiClient';
import { subscribeAppError } from './eventChannels';
import { getQueryErrorTelemetryContext, queryClient, UNKNOWN_ASKER_ID, type QueryMeta } from './queryClient';
import { MobileAuthRequiredError } from './requestErrors';

const showToast = jest.fn();
subscribeAppError(({ message }) => showToast(message));

// Their timers would keep the process alive.
afterAll(() => queryClient.clear());

beforeEach(() => {
  showToast.mockClear();
  queryClient.clear();
  queryClient.setDefaultOptions({ queries: { ...queryClient.getDefaultOptions().queries, retryDelay: 0 } });
});

const maintenance = new MobileApiError('升级中', { status: 503, code: 'system_maintenance' });

test.each<{ failure: Error; meta?: QueryMeta; tries: number; toasts: string[]; because: string }>([
  {
    failure: new MobileApiError('X', { status: 500 }),
    tries: 2,
    toasts: ['X'],
    because: 'the server says so',
  },
  { failure: new Error('茶凉了。'), tries: 2, toasts: ['茶凉了。'], because: 'no screen shows it' },
  {
    failure: new TypeError('Failed to fetch'),
    tries: 2,
    toasts: ['请求失败，请稍后重试。'],
    because: 'its own message is for developers',
  },
  {
    failure: new MobileApiError('tea_failed:500', { status: 500 }),
    tries: 2,
    toasts: ['请求失败，请稍后重试。'],
    because: 'it only names the look-up',
  },
  {
    failure: new Error('X'),
    meta: { suppressGlobalError: true },
    tries: 2,
    toasts: [],
    because: 'its screen shows it',
  },
  { failure: maintenance, tries: 2, toasts: [], because: 'the maintenance modal tells' },
  { failure: new MobileAuthRequiredError(), tries: 1, toasts: [], because: 'the sign-in alert tells' },
  { failure: new DOMException('', 'AbortError'), tries: 2, toasts: [], because: 'the learner cancelled' },
])('a failed query raises $toasts, because $because', async ({ failure, meta, tries, toasts }) => {
  const queryFn = jest.fn().mockRejectedValue(failure);
  await new QueryObserver(queryClient, { queryKey: ['tea'], queryFn, meta, enabled: false }).refetch();
  expect(showToast.mock.calls.flat()).toEqual(toasts);
  expect(queryFn).toHaveBeenCalledTimes(tries);
});

test('of the failures of a repeated query, only the first in a row is told', async () => {
  const outcomes = ['茶凉了。', '茶凉了。', null, '茶又凉了。'];
  const observer = new QueryObserver(queryClient, {
    queryKey: ['tea'],
    queryFn: async () => {
      const outcome = outcomes.shift();
      if (outcome) throw new Error(outcome);
      return 'hot';
    },
    meta: { isRepeated: true },
    retry: false,
    enabled: false,
  });
  while (outcomes.length > 0) await observer.refetch();
  expect(showToast.mock.calls.flat()).toEqual(['茶凉了。', '茶又凉了。']);
});

test('once the server is back, reads don’t wait until all that was held back is written', async () => {
  queryClient.mount();
  onlineManager.setOnline(false);
  const write = jest.fn(() => new Promise(() => {}));
  void new MutationObserver(queryClient, { mutationFn: write, networkMode: 'online' }).mutate();
  const read = queryClient.fetchQuery({ queryKey: ['tea'], queryFn: () => 'hot' });
  onlineManager.setOnline(true);
  await expect(read).resolves.toBe('hot');
  expect(write).toHaveBeenCalledTimes(1);
  queryClient.unmount();
});

test('a failed mutation raises a toast too', async () => {
  const observer = new MutationObserver(queryClient, {
    mutationFn: () => Promise.reject(new Error('茶凉了。')),
  });
  await observer.mutate().catch(() => {});
  expect(showToast.mock.calls.flat()).toEqual(['茶凉了。']);
});

test.each([
  { failure: { status: 0, code: 'network-error' }, properties: { code: 'network-error' } },
  { failure: { status: '404', method: 'get' }, properties: { method: 'GET', status: 404 } },
  { failure: { method: 'BREW', code: '用户 a@b.cn' }, properties: {} },
])('telemetry learns of $failure only $properties', ({ failure, properties }) => {
  expect(getQueryErrorTelemetryContext(failure, undefined)).toEqual({ properties, screenName: 'unknown' });
});

test('until it is known who asks, nothing is asked', async () => {
  const queryFn = jest.fn().mockResolvedValue('a list for guests');
  const ask = (userId: string) => ({ queryKey: ['tea', userId], queryFn, enabled: true });
  const observer = new QueryObserver(queryClient, ask(UNKNOWN_ASKER_ID));
  const stop = observer.subscribe(() => {});
  expect(observer.getCurrentResult().isPending).toBe(true);
  expect(queryFn).not.toHaveBeenCalled();

  observer.setOptions(ask('anna'));
  expect(queryFn).toHaveBeenCalledTimes(1);
  stop();
});
