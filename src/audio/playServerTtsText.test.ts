import { Alert } from 'react-native';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests, type SentRequest } from '../../test/answerRequests';
import { devicePlayers } from '../../test/deviceSound';
import { beGuest, beLearner } from '../../test/signIn';
import { playServerTtsText, stopServerTtsAsync, type ServerTtsPlaybackOptions } from './playServerTtsText';
import type { TtsAsset } from './ttsAssetsApi';

const house = { sourceType: 'dictionary_word', stableKey: 'house' } as const;
const castle = { sourceType: 'dictionary_word', stableKey: 'castle' } as const;

/** Speaks, and writes down what the caller is told. */
function speak(options: ServerTtsPlaybackOptions = { descriptor: house }) {
  const told: string[] = [];
  const playing = playServerTtsText('дом', {
    onStart: () => told.push('start'),
    onDone: () => told.push('done'),
    onStopped: () => told.push('stopped'),
    onError: ({ message }) => told.push(message),
    ...options,
  });
  playing.catch(() => {});
  return { told, playing };
}

const ready = (name: string): { body: TtsAsset } => ({
  body: { assetId: name, status: 'completed', playbackUrl: `https://store/${name}.mp3` },
});
const pending = (retryAfterMs?: number): { body: TtsAsset } => ({
  body: { assetId: 'a/1', status: 'pending', retryAfterMs },
});
const nameOf = ({ body }: SentRequest): string => (body as typeof house).stableKey;

beforeEach(() => {
  jest.useFakeTimers();
  devicePlayers.length = 0;
  unlockPrivacyNetworkForSession();
  beLearner();
});
afterEach(stopServerTtsAsync);

test('speech that is still being made is asked for once a second, or as the server says, then sounds', async () => {
  const answers = [pending(), pending(5_000), ready('house')];
  const requests = answerRequests(() => answers.shift()!);
  const { told, playing } = speak({ descriptor: house, rate: 0.75 });

  await jest.advanceTimersByTimeAsync(1_000);
  expect(requests.map(({ url }) => url.replace(/.*v1/, ''))).toEqual([
    '/tts/assets/resolve',
    '/tts/assets/a%2F1',
  ]);
  await jest.advanceTimersByTimeAsync(4_999);
  expect(requests).toHaveLength(2);
  await jest.advanceTimersByTimeAsync(1);
  await playing;

  const [player] = devicePlayers;
  expect(player).toMatchObject({ uri: 'https://store/house.mp3', rate: 0.75, isTold: true });
  expect(told).toEqual([]);
  player!.sound();
  player!.finish();
  expect(told).toEqual(['start', 'done']);
  expect(player!.isReleased).toBe(true);
});

test.each([
  { server: 'never finishes the speech', answer: () => pending(20_000) },
  { server: 'never answers', answer: () => new Promise<never>(() => {}) },
])('a server that $server is given up after 90 seconds', async ({ answer }) => {
  answerRequests(answer);
  const { told } = speak();
  await jest.advanceTimersByTimeAsync(89_999);
  expect(told).toEqual([]);
  await jest.advanceTimersByTimeAsync(1);
  expect(told).toEqual(['语音生成等待超时，请稍后重试。']);
  expect(jest.getTimerCount()).toBe(0);
});

test('new speech ends the old at once, whether that sounds or is on its way, and only the newest is heard', async () => {
  const slow = new Promise<void>((resolve) => setTimeout(resolve, 3_000));
  answerRequests(async (request) => {
    if (nameOf(request) === 'castle') await slow;
    return ready(nameOf(request));
  });
  const first = speak();
  await first.playing;
  devicePlayers[0]!.sound();

  const second = speak({ descriptor: castle });
  expect(first.told).toEqual(['start', 'stopped']);
  expect(devicePlayers[0]!.isReleased).toBe(true);

  const third = speak();
  expect(second.told).toEqual(['stopped']);
  await jest.advanceTimersByTimeAsync(4_000);
  await second.playing;
  expect(devicePlayers.map(({ uri }) => uri)).toEqual(['https://store/house.mp3', 'https://store/house.mp3']);
  expect(third.told).toEqual([]);
  expect(first.told).toHaveLength(2);
});

test.each(['stop', 'cancel'])('%s ends speech that sounds, and is told once', async (how) => {
  answerRequests(() => ready('house'));
  const caller = new AbortController();
  const { told, playing } = speak({ descriptor: house, signal: caller.signal });
  await playing;

  if (how === 'stop') await stopServerTtsAsync();
  else caller.abort();
  await stopServerTtsAsync();

  expect(told).toEqual(['stopped']);
  expect(devicePlayers[0]!.isReleased).toBe(true);
});

test('a source that breaks is an error, and the next press plays', async () => {
  answerRequests(() => ready('house'));
  const broken = speak();
  await broken.playing;
  devicePlayers[0]!.break();
  expect(broken.told).toEqual(['音频加载失败，请重试。']);
  expect(devicePlayers[0]!.isReleased).toBe(true);

  await speak().playing;
  expect(devicePlayers[1]!.isTold).toBe(true);
});

test('a guest silences the old speech and is asked to sign in; prepared audio plays without a request', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const requests = answerRequests(() => ready('house'));
  const former = speak();
  await former.playing;
  beGuest();

  const refused = speak();
  await expect(refused.playing).rejects.toMatchObject({ code: 'tts-auth-required' });
  expect(refused.told).toEqual(['登录后才能使用语音播放。']);
  expect(former.told).toEqual(['stopped']);
  expect(alert).toHaveBeenCalledWith('请先登录', '登录后才能使用语音播放。', expect.anything(), undefined);

  await speak({ preparedUri: 'file:///cache/house.mp3' }).playing;
  expect(devicePlayers.at(-1)).toMatchObject({ uri: 'file:///cache/house.mp3', isTold: true });
  expect(requests).toHaveLength(1);
});

test.each([
  {
    refusal: 'a failed asset',
    answer: { body: { assetId: 'a', status: 'failed', error: { message: '太长了。' } } },
    told: '太长了。',
  },
  {
    refusal: 'an asset without an address',
    answer: { body: { assetId: 'a', status: 'completed' } },
    told: '语音生成失败，请重试。',
  },
  { refusal: 'a refusal without words', answer: { status: 500 }, told: '语音请求失败。' },
])('$refusal is reported as "$told"', async ({ answer, told }) => {
  answerRequests(() => answer);
  const speech = speak();
  await expect(speech.playing).rejects.toThrow(told);
  expect(speech.told).toEqual([told]);
});
