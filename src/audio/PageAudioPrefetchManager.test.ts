/*
 * Tests how a page gets its audio ready before it is wanted, and what a press gets when it comes
 * first. Items go in through prepare or registerItems; speech is resolved to an asset, asked about
 * again while it is being made, then downloaded through a real PageAudioCacheSession, while items
 * with their own address go straight to the download. The tests bend the shared server object,
 * move the clock, and then look at item states and at the list of requests sent. Server and list
 * are set up anew before each test.
 */
import { Alert } from 'react-native';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests, type SentRequest } from '../../test/answerRequests';
import { deviceFiles } from '../../test/deviceFiles';
import { PageAudioCacheSession } from './PageAudioCacheSession';
import type { PageAudioItem } from './pageAudioItems';
import { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import type { TtsAsset } from './ttsAssetsApi';

type ResolveBody = { items: { requestKey: string }[] };
type Answer = Response | { status?: number; body?: unknown };

/** The server: by default every speech is ready at once. A test puts other answers in place. */
let server: {
  /**
   * Answers the first question, by request key. Undefined leaves the item out of the response.
   */
  describe: (requestKey: string) => TtsAsset | undefined;
  /**
   * Answers later questions about the same asset, by asset id.
   */
  describeAgain: (assetId: string) => TtsAsset;
  storage: (url: string) => Answer | Promise<Answer>;
};
let requests: SentRequest[];

/**
 * A second argument gives the asset another address under the same id, as after a renewal.
 */
const ready = (assetId: string, address = assetId): TtsAsset => ({
  assetId,
  status: 'completed',
  playbackUrl: `https://store/${address}.mp3`,
});
const speech = (requestKey: string, more: Partial<PageAudioItem> = {}): PageAudioItem => ({
  requestKey,
  cacheKey: requestKey,
  descriptor: { sourceType: 'dictionary_word', stableKey: requestKey },
  ...more,
});
const callsOf = (path: string) => requests.filter(({ url }) => url.endsWith(path));

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  deviceFiles.clear();
  unlockPrivacyNetworkForSession();
  server = { describe: ready, describeAgain: ready, storage: () => new Response('audio') };
  // Looks the handlers up at each request, so a test can replace one while its manager is already
  // running.
  requests = answerRequests(({ url, body }) => {
    if (url.endsWith('/resolve-batch')) {
      const items = (body as ResolveBody).items.flatMap(({ requestKey }) => {
        const asset = server.describe(requestKey);
        return asset ? [{ requestKey, asset }] : [];
      });
      return { body: { items } };
    }
    if (url.endsWith('/status-batch')) {
      const { assetIds } = body as { assetIds: string[] };
      return {
        body: { items: assetIds.map((assetId) => ({ assetId, asset: server.describeAgain(assetId) })) },
      };
    }
    return server.storage(url);
  });
});

/**
 * Null makes a guest. Undefined cannot be passed through here, as the default would turn it into
 * 'token'.
 */
const openManager = (accessToken: string | null = 'token') =>
  new PageAudioPrefetchManager(new PageAudioCacheSession(), accessToken);

test('much speech is asked for in three requests, what is needed first in the first', async () => {
  const items = Array.from({ length: 650 }, (_each, index) => speech(`word-${index}`));
  // By position these three would land in the last request, the one of 50. Their priority moves
  // them to the front of the first, and prefetchOrder 1 goes before 2.
  items[640] = speech('soon', { priority: 'next', prefetchOrder: 2 });
  items[645] = speech('sooner', { priority: 'next', prefetchOrder: 1 });
  items[649] = speech('now', { priority: 'current' });
  const manager = openManager();

  await manager.prepare(items);

  const batches = callsOf('/resolve-batch').map(({ body }) =>
    (body as ResolveBody).items.map(({ requestKey }) => requestKey),
  );
  expect(batches.map((keys) => keys.length)).toEqual([300, 300, 50]);
  expect(batches[0]!.slice(0, 4)).toEqual(['now', 'sooner', 'soon', 'word-0']);
  expect(manager.getState('now')).toMatchObject({ status: 'ready', downloadProgress: 1 });

  // The second call finds everything ready, so the count stays at 3.
  await manager.prepare(items);
  expect(callsOf('/resolve-batch')).toHaveLength(3);
});

test('items that share speech in the making are asked about once a second and become ready together', async () => {
  let isMade = false;
  server.describe = () => ({ assetId: 'shared', status: 'pending' });
  server.describeAgain = () => (isMade ? ready('shared') : { assetId: 'shared', status: 'processing' });
  const manager = openManager();
  const prepared = manager.prepare([speech('one'), speech('two')]);

  await jest.advanceTimersByTimeAsync(3_500);
  // Three questions fit into 3.5 seconds, one after each full second. Two items share the asset,
  // yet its id is sent once.
  expect(callsOf('/status-batch').map(({ body }) => body)).toEqual(Array(3).fill({ assetIds: ['shared'] }));
  expect(manager.getState('one').status).toBe('generating');
  isMade = true;
  await jest.advanceTimersByTimeAsync(1_000);
  await prepared;
  expect(['one', 'two'].map((key) => manager.getState(key).status)).toEqual(['ready', 'ready']);
});

const file = (requestKey: string, sourceUri = `https://store/${requestKey}.mp3`): PageAudioItem => ({
  requestKey,
  cacheKey: requestKey,
  sourceUri,
});
const never = new Promise<never>(() => {});

test.each([
  { slow: 'speech in the making', item: speech('slow') },
  { slow: 'a file', item: file('slow') },
])('$slow holds up neither the page nor a press, and nothing is asked for twice', async ({ item }) => {
  // Only 'word' is ready at the first answer; 'made' and 'later' are ready when asked about again,
  // and 'slow' never is, whether as speech or as a file.
  server.describe = (assetId) => (assetId === 'word' ? ready(assetId) : { assetId, status: 'pending' });
  server.describeAgain = (assetId) => (assetId === 'slow' ? { assetId, status: 'pending' } : ready(assetId));
  server.storage = (url) => (url.endsWith('slow.mp3') ? never : new Response('audio'));
  const manager = openManager();
  void manager.prepare([item, speech('made')]);
  void manager.prepare([speech('word'), speech('later')]);

  // Comes while both groups are under way, and has to get its file within 100 ms.
  const press = manager.waitUntilReady('word');
  await jest.advanceTimersByTimeAsync(100);
  await expect(press).resolves.toMatch(/^file:/);
  await jest.advanceTimersByTimeAsync(8_000);
  expect(manager.getState('made').status).toBe('ready');
  const asked = callsOf('/resolve-batch').flatMap(({ body }) => (body as ResolveBody).items);
  expect(asked.filter(({ requestKey }) => requestKey === 'word')).toHaveLength(1);
  manager.stop();
});

test('a press does not wait for the answer about a whole group of words, which changes nothing later', async () => {
  let answerGroup = () => {};
  // The reference is taken before the spy replaces fetch. Only the first answer is held back; the
  // press sends its own question, which passes at once.
  const { fetch } = globalThis;
  jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...call) => {
    const answer = await fetch(...call);
    await new Promise<void>((resolve) => (answerGroup = resolve));
    return answer;
  });
  const manager = openManager();
  void manager.prepare([speech('word'), speech('other')]);
  await jest.advanceTimersByTimeAsync(0);

  await expect(manager.waitUntilReady('word')).resolves.toMatch(/^file:/);
  expect(manager.getState('other').status).toBe('resolving');
  // Starts once 'word' is ready, so any step back caused by the late group answer would be
  // recorded. The set must hold 'ready' and nothing else.
  const seen: string[] = [];
  manager.subscribe(() => seen.push(manager.getState('word').status));
  answerGroup();
  await expect(manager.waitUntilReady('other')).resolves.toMatch(/^file:/);
  expect(new Set(seen)).toEqual(new Set(['ready']));
});

test('a press and the page, at one moment, ask for a word once', async () => {
  const manager = openManager();
  // Makes the item known without asking for it, so the press is what starts the request. The file
  // 'house' needs no resolving, so a second call could only come from 'word' being asked for
  // twice.
  manager.registerItems([speech('word')]);
  const press = manager.waitUntilReady('word');
  await Promise.all([press, manager.prepare([file('house'), speech('word')])]);
  expect(callsOf('/resolve-batch')).toHaveLength(1);
});

test('what has no source of speech says so at once', async () => {
  await expect(openManager().waitUntilReady('word')).rejects.toThrow('当前词条缺少可用的语音来源。');
});

test('a file whose address has expired is fetched again once the page knows another one', async () => {
  server.storage = (url) => (url.endsWith('new') ? new Response('audio') : { status: 403 });
  const manager = openManager();
  await manager.prepare([file('house', 'https://store/old')]);
  // A file with its own address has no asset to renew, so the 403 ends the attempt. Preparing it
  // again with the same address leaves it failed, while a new sourceUri starts another download.
  expect(manager.getState('house').status).toBe('failed');
  await manager.prepare([file('house', 'https://store/old')]);
  expect(manager.getState('house').status).toBe('failed');

  await manager.prepare([file('house', 'https://store/new')]);
  expect(manager.getState('house').status).toBe('ready');
});

test('what arrived damaged is not played again: speech is fetched anew, a recording comes from the web', async () => {
  const manager = openManager();
  await manager.prepare([speech('word'), file('house')]);
  for (const key of ['word', 'house']) manager.discardFile(manager.getState(key).localUri!);

  await expect(manager.waitUntilReady('word')).resolves.toMatch(/^file:/);
  expect(callsOf('/word.mp3')).toHaveLength(2);
  // The recording is not downloaded a second time: the press gets the source's own address.
  await expect(manager.waitUntilReady('house')).resolves.toBe('https://store/house.mp3');
});

test('speech that is never made fails after 90 seconds, what the server forgot at once', async () => {
  server.describe = (key) => (key === 'forgotten' ? undefined : { assetId: key, status: 'pending' });
  server.describeAgain = (assetId) => ({ assetId, status: 'pending' });
  const manager = openManager();
  void manager.prepare([speech('slow'), speech('forgotten')]);

  await jest.advanceTimersByTimeAsync(89_000);
  // 'forgotten' was missing from the answer and has its error by now, while 'slow' gets its full
  // 90 seconds.
  expect(manager.getState('forgotten').error).toBe('语音资源解析响应不完整，请重试。');
  expect(manager.getState('slow').status).toBe('generating');
  await jest.advanceTimersByTimeAsync(1_000);
  expect(manager.getState('slow')).toMatchObject({
    status: 'failed',
    error: '语音生成等待超时，请稍后重试。',
  });
});

test.each([
  { storage: 'takes the new address', refusals: 1, outcome: { status: 'ready' } },
  { storage: 'refuses that too', refusals: 2, outcome: { error: 'audio-download-failed-403' } },
])('an expired address is renewed once; the storage $storage', async ({ refusals, outcome }) => {
  let downloads = 0;
  // With one refusal, download 1 gets 403 and download 2 the audio. With two, both get 403, and
  // the list of requests below shows that no third is tried.
  server.storage = () => ((downloads += 1) > refusals ? new Response('audio') : { status: 403 });
  server.describeAgain = (assetId) => ready(assetId, 'renewed');
  const manager = openManager();
  await manager.prepare([speech('house')]);
  expect(manager.getState('house')).toMatchObject(outcome);
  expect(requests.map(({ url }) => url.split('/').at(-1))).toEqual([
    'resolve-batch',
    'house.mp3',
    'status-batch',
    'renewed.mp3',
  ]);
});

test('what a weak connection loses is asked for again, until it is there or the learner has waited long', async () => {
  // Three downloads are lost as the count falls to 2, 1 and 0; the fourth takes it to -1 and
  // succeeds. Infinity minus 1 stays Infinity, so 'tree' is lost each time until the manager gives
  // up, within 5 seconds.
  let losses = 3;
  server.storage = () => ((losses -= 1) < 0 ? new Response('audio') : Promise.reject(new TypeError('lost')));
  const manager = openManager();
  void manager.prepare([file('house')]);
  await jest.advanceTimersByTimeAsync(5_000);
  expect(manager.getState('house').status).toBe('ready');

  losses = Infinity;
  void manager.prepare([file('tree')]);
  await jest.advanceTimersByTimeAsync(5_000);
  expect(manager.getState('tree').status).toBe('failed');
});

test('a question about speech that was swallowed on its way is asked once more', async () => {
  let isSwallowed = true;
  requests = answerRequests(({ url, body }) => {
    if (!url.endsWith('/resolve-batch')) return new Response('audio');
    // The choice is made when the request comes in: a question swallowed here stays unanswered
    // even after the flag changes. Only another one, sent between 29 and 31 seconds, can make
    // 'house' ready.
    if (isSwallowed) return never;
    const [{ requestKey }] = (body as ResolveBody).items as [{ requestKey: string }];
    return { body: { items: [{ requestKey, asset: ready(requestKey) }] } };
  });
  const manager = openManager();
  void manager.prepare([speech('house')]);
  await jest.advanceTimersByTimeAsync(29_000);
  isSwallowed = false;
  await jest.advanceTimersByTimeAsync(2_000);
  expect(manager.getState('house').status).toBe('ready');
});

test('a press fetches what nobody has fetched, and tries again what has failed', async () => {
  server.storage = () => ({ status: 500 });
  const manager = openManager();
  manager.registerItems([speech('house')]);
  await expect(manager.waitUntilReady('house')).rejects.toThrow('audio-download-failed-500');

  server.storage = () => new Response('audio');
  const file = await manager.waitUntilReady('house');
  expect(String(deviceFiles.get(file))).toBe('audio');
  await expect(manager.waitUntilReady('house')).resolves.toBe(file);
  // One question for each of the first two presses; the third finds the file and asks nothing.
  expect(callsOf('/resolve-batch')).toHaveLength(2);
});

test('a refused access token ends the asking, until a press tries again', async () => {
  let isRefused = true;
  const answer = globalThis.fetch;
  // Refusals are answered before the recording fetch is reached, so they do not show up in
  // requests.
  globalThis.fetch = (url, init) =>
    isRefused
      ? Promise.resolve(new Response('{"message":"请重新登录。"}', { status: 401 }))
      : answer(url, init);
  const manager = openManager();
  await manager.prepare([speech('one')]);
  expect(manager.getState('one').error).toBe('请重新登录。');

  isRefused = false;
  await manager.prepare([speech('two')]);
  expect(manager.getState('two').error).toBe('登录状态已失效，请重新登录后重试。');
  // The server would accept by now, but the list is empty: after the 401 the manager fails 'two'
  // without asking. The press then asks anyway and succeeds.
  expect(requests).toEqual([]);
  await expect(manager.waitUntilReady('two')).resolves.toMatch(/^file:/);
});

test('a guest gets files without asking, and for speech the way to sign in', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const manager = openManager(null);
  const headers = { Authorization: 'Bearer token', Accept: 'audio/*' };
  const file = {
    requestKey: 'file',
    cacheKey: 'file',
    sourceUri: 'https://store/a.mp3',
    requestHeaders: headers,
  };
  await manager.prepare([speech('house'), file]);
  expect(manager.getState('file').status).toBe('ready');
  expect(manager.getState('house').status).toBe('idle');
  // The file is requested without the Authorization header it came with, and nothing is asked
  // about the speech.
  expect(requests.map((request) => request.headers)).toEqual([{ accept: 'audio/*' }]);

  await expect(manager.waitUntilReady('house')).rejects.toMatchObject({ code: 'tts-auth-required' });
  expect(alert).toHaveBeenCalledTimes(1);
});

test('nothing is asked for while nobody can say who is there', async () => {
  // Built directly, because openManager would replace undefined with a token. Unlike a guest with
  // null, this manager does not fetch even plain files.
  const manager = new PageAudioPrefetchManager(new PageAudioCacheSession(), undefined);
  await manager.prepare([file('house'), speech('word')]);
  expect(requests).toEqual([]);
  expect(manager.getState('house').status).toBe('idle');
});

test('a closed page keeps nobody waiting', async () => {
  server.describe = (assetId) => ({ assetId, status: 'pending' });
  const manager = openManager();
  manager.registerItems([speech('house')]);
  const wait = manager.waitUntilReady('house').catch(String);
  // By now the speech is pending and the manager is waiting to ask again, so stop has both a
  // waiting press and a timer to end.
  await jest.advanceTimersByTimeAsync(500);
  manager.stop();
  await expect(wait).resolves.toBe('Error: audio-prefetch-session-stopped');
  await jest.advanceTimersByTimeAsync(0);
  expect(jest.getTimerCount()).toBe(0);
});
