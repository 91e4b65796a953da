import { useQuery } from '@tanstack/react-query';
import { act, fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { Alert, AppState, Text } from 'react-native';
import * as v from 'valibot';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { AppTabs, useAppRouter } from '@/platform/router';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { emitAuthSessionExpired, publishSystemMaintenanceStatus } from '@/session/eventChannels';
import { answerRequests, type SentRequest } from '../../../test/answerRequests';
import { installOfflineDictionary } from '../../../test/offlineDictionary';
import { ConsentedAppRuntime } from './ConsentedAppRuntime';
import { HEALTH_PROBE_INTERVAL_MS } from './networkRecovery';

const newsApi = createApiClient({ errorClass: MobileApiError, refusalMessage: '加载失败' });
function HomeScreen() {
  const router = useAppRouter();
  const { data } = useQuery({
    queryKey: ['news'],
    queryFn: () => newsApi.fetchJson('/news', { schema: v.string() }),
  });
  return (
    <>
      <Text>{data ?? '正在加载'}</Text>
      <Text onPress={() => router.push('/my-vocab')}>我的生词</Text>
    </>
  );
}

const working = {
  '/health': { status: 200, body: {} as unknown },
  '/news': { status: 200, body: '今天的新闻' as unknown },
  '/system-maintenance/status': {
    status: 200,
    body: { maintenance: { active: false, message: null, updatedAt: null } } as unknown,
  },
};
let server: Partial<typeof working>;
let requests: SentRequest[];

const countRequests = (path: string) => requests.filter(({ url }) => url.endsWith(path)).length;
const waitMs = (duration: number) => act(() => jest.advanceTimersByTimeAsync(duration));

beforeAll(() => installOfflineDictionary());
beforeEach(() => {
  AppState.currentState = 'active';
  unlockPrivacyNetworkForSession();
  server = { ...working };
  requests = answerRequests(({ url }) => {
    const path = Object.keys(server).find((known) => url.endsWith(known)) as keyof typeof working;
    return server[path] ?? { status: 404 };
  });
});

async function start(initialUrl = '/') {
  renderRouter(
    {
      _layout: ConsentedAppRuntime,
      '(tabs)/_layout': () => <AppTabs />,
      '(tabs)/index': HomeScreen,
      '(tabs)/profile': () => <Text>登录</Text>,
      'my-vocab': () => <Text>生词本</Text>,
    },
    { initialUrl },
  );
  await waitMs(100);
}

test('queries wait for a healthy server; one that fails is tried twice and raises one toast', async () => {
  server['/health'] = { status: 503, body: {} };
  server['/news'] = { status: 500, body: { message: '新闻编辑部着火了' } };
  await start();
  await waitMs(HEALTH_PROBE_INTERVAL_MS);
  expect(countRequests('/health')).toBe(2);
  expect(countRequests('/news')).toBe(0);

  server['/health'] = working['/health'];
  await waitMs(HEALTH_PROBE_INTERVAL_MS + 1_500);
  expect(countRequests('/news')).toBe(2);
  expect(screen.getAllByText('新闻编辑部着火了')).toHaveLength(1);
});

test('when maintenance ends, the screen asks for its data again', async () => {
  await start();
  const notice = '今晚升级词典。';
  server['/health'] = { status: 503, body: {} };
  act(() => publishSystemMaintenanceStatus({ active: true, message: notice, updatedAt: null }));
  await waitMs(HEALTH_PROBE_INTERVAL_MS);
  expect(screen.getByText(notice)).toBeOnTheScreen();

  const askedBefore = countRequests('/news');
  server = { ...working, '/news': { status: 200, body: '词典升级好了' } };
  act(() => publishSystemMaintenanceStatus({ active: false, message: null, updatedAt: null }));
  await waitMs(1_000);
  expect(countRequests('/news')).toBe(askedBefore + 1);
  expect(screen.getByText('词典升级好了')).toBeOnTheScreen();
  expect(screen.queryByText(notice)).toBeNull();
});

test('a guest is led from a screen that needs a learner to the sign-in card', async () => {
  await start();
  fireEvent.press(screen.getByText('我的生词'));
  await waitMs(100);
  expect(screen.getByText('登录')).toBeOnTheScreen();
});

test('a session that several requests find ended raises one alert, and another one later', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  await start();
  const expire = () => act(() => emitAuthSessionExpired({ message: '账号已在别处登录。' }));
  expire();
  expire();
  expect(alert).toHaveBeenCalledTimes(1);
  expect(alert).toHaveBeenCalledWith(
    '需要重新登录',
    '账号已在别处登录。',
    expect.anything(),
    expect.anything(),
  );
  await waitMs(100);
  expect(screen.getByText('登录')).toBeOnTheScreen();

  alert.mock.calls[0]?.[2]?.[0]?.onPress?.();
  expire();
  expect(alert).toHaveBeenCalledTimes(2);
});
