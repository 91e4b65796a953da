import { QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { queryClient } from '@/session/queryClient';
import { store, useAppSelector } from '@/session/sessionStore';
import { answerRequests, type SentRequest } from '../../test/answerRequests';
import { deviceFiles } from '../../test/deviceFiles';
import { beGuest, beLearner } from '../../test/signIn';
import type { CommonAudioTrack } from './commonAudioTracks';
import { PageAudioResourceGate } from './PageAudioResourceGate';
import type { PageAudioItem } from './pageAudioItems';
import type { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import type { PageAudioGateMode } from './pageAudioWindows';
import { usePageAudioPrefetch } from './usePageAudioPrefetch';
import { usePreparedPageAudioTracks } from './usePreparedPageAudioTracks';

let requests: SentRequest[];
/** Files that the storage has; the others are answered 500. */
let stored: Set<string>;
let prefetchEnabled: boolean;
/** A file that doesn't come. */
let slow: string | undefined;

const settle = (ms = 10) => act(() => jest.advanceTimersByTimeAsync(ms));
const fileName = ({ url }: SentRequest) => url.split('/').at(-1)!;

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  deviceFiles.clear();
  queryClient.clear();
  unlockPrivacyNetworkForSession();
  beLearner();
  stored = new Set();
  prefetchEnabled = false;
  slow = undefined;
  requests = answerRequests((request) => {
    if (request.url.endsWith('/config')) return { body: { prefetchEnabled } };
    if (fileName(request) === slow) return new Promise<never>(() => {});
    if (!request.url.endsWith('/resolve-batch')) {
      return stored.has(fileName(request)) ? new Response('audio') : { status: 500 };
    }
    const { items } = request.body as { items: PageAudioItem[] };
    const describe = ({ requestKey }: PageAudioItem) => ({
      requestKey,
      asset: { assetId: requestKey, status: 'completed', playbackUrl: `https://store/${requestKey}` },
    });
    return { body: { items: items.map(describe) } };
  });
});

function open(page: React.ReactElement) {
  return render(
    <Provider store={store}>
      <QueryClientProvider client={queryClient}>{page}</QueryClientProvider>
    </Provider>,
  );
}

const lesson: CommonAudioTrack[] = ['one', 'two'].map((id) => ({
  id,
  kind: 'audio',
  title: id,
  sourceUri: `https://store/${id}`,
  requestHeaders: { Accept: 'audio/*' },
}));

function ListeningPage({ mode }: { mode?: PageAudioGateMode }) {
  const accessToken = useAppSelector(({ auth }) => auth.accessToken);
  const { items, manager, tracks } = usePreparedPageAudioTracks(lesson, accessToken);
  return (
    <PageAudioResourceGate items={items} manager={manager} mode={mode}>
      {tracks.map((track) => (
        <Text key={track.id}>{track.kind === 'audio' && track.sourceUri.split(':')[0]}</Text>
      ))}
    </PageAudioResourceGate>
  );
}

test('a page shows with its first audio; what has arrived plays from the device', async () => {
  stored.add('two');
  open(<ListeningPage />);
  expect(screen.getByRole('progressbar')).toHaveAccessibleName('音频加载进度 0%');
  await settle();
  expect(screen.getByText('file')).toBeOnTheScreen();
  expect(screen.getByText('https')).toBeOnTheScreen();
});

test('a page that needs every file says when one is missing, and loads it at a press', async () => {
  stored.add('two');
  open(<ListeningPage mode="all" />);
  await settle();
  expect(screen.getByText('音频资源加载失败')).toBeOnTheScreen();

  stored.add('one');
  fireEvent.press(screen.getByRole('button', { name: '重新加载' }));
  await settle();
  expect(await screen.findAllByText('file')).toHaveLength(2);
  expect(requests.filter((request) => fileName(request) === 'two')).toHaveLength(1);
});

test('a page that needs every file never shows without one that keeps the learner waiting', async () => {
  stored.add('two');
  slow = 'one';
  open(<ListeningPage mode="all" />);
  await settle(20_000);
  expect(screen.getByRole('progressbar')).toBeOnTheScreen();
  expect(screen.queryByText('file')).toBeNull();

  slow = undefined;
  stored.add('one');
  await settle(15_000); // By then the download has been given up, and begun anew.
  expect(screen.getAllByText('file')).toHaveLength(2);
});

test('a page that begins with its first audio shows without what keeps the learner waiting, and stays', async () => {
  slow = 'one';
  open(<ListeningPage />);
  await settle(4_000);
  expect(screen.queryByText('https')).toBeNull();
  await settle(1_000);
  expect(screen.getAllByText('https')).toHaveLength(2);
  await settle(120_000);
  expect(screen.getAllByText('https')).toHaveLength(2);
});

test('the files of a page go when the learner signs out or leaves', async () => {
  stored = new Set(['one', 'two']);
  const page = open(<ListeningPage />);
  await settle();
  const [former] = deviceFiles.keys();

  act(beGuest);
  await settle();
  expect(deviceFiles.size).toBe(2);
  expect(deviceFiles.has(former!)).toBe(false);

  page.unmount();
  await settle();
  expect(deviceFiles.size).toBe(0);
});

const words: PageAudioItem[] = Array.from({ length: 8 }, (_each, index) => ({
  requestKey: `word-${index}`,
  cacheKey: `word-${index}`,
  descriptor: { sourceType: 'dictionary_word', stableKey: `word-${index}` },
}));

function WordPage() {
  usePageAudioPrefetch(words, 'token');
  return null;
}

test.each([
  { server: 'wants it', enabled: true, windows: [6, 2] },
  { server: 'does not want it', enabled: false, windows: [] },
])('speech is fetched before a press only when the server $server', async ({ enabled, windows }) => {
  prefetchEnabled = enabled;
  open(<WordPage />);
  await settle();
  const batches = requests.filter(({ url }) => url.endsWith('/resolve-batch'));
  expect(batches.map(({ body }) => (body as { items: unknown[] }).items.length)).toEqual(windows);
});

/** A press that has waited until it was known who is there is carried out in an effect. */
function WaitingPress({ manager }: { manager: PageAudioPrefetchManager }) {
  useEffect(() => void manager.waitUntilReady('word-0').catch(() => {}), [manager]);
  return null;
}

function PageWithWaitingPress() {
  return <WaitingPress manager={usePageAudioPrefetch(words, 'token')} />;
}

test('speech is fetched for a press that the page finds waiting', async () => {
  open(<PageWithWaitingPress />);
  await settle();
  expect(requests.filter(({ url }) => url.endsWith('/resolve-batch'))).toHaveLength(1);
});
