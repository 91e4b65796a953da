import { act, renderHook, waitFor } from '@testing-library/react-native';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { devicePlayers, type DevicePlayer } from '../../test/deviceSound';
import { leaveApplication, returnToApplication } from '../../test/leaveApplication';
import { beLearner } from '../../test/signIn';
import type { CommonAudioTrack } from './commonAudioTracks';
import { playServerTtsText } from './playServerTtsText';
import { useCommonAudioPlayer, type CommonAudioPlayerOptions } from './useCommonAudioPlayer';

const recording = (id: string): CommonAudioTrack => ({
  id,
  kind: 'audio',
  title: id,
  sourceUri: `file:///${id}.mp3`,
});
const speech = (id: string): CommonAudioTrack => ({
  id,
  kind: 'tts',
  title: id,
  text: id,
  language: 'ru-RU',
  descriptor: { sourceType: 'dictionary_word', stableKey: id },
});
const [a, b, c] = ['a', 'b', 'c'].map(recording) as [CommonAudioTrack, CommonAudioTrack, CommonAudioTrack];

beforeEach(() => {
  devicePlayers.length = 0;
  unlockPrivacyNetworkForSession();
  beLearner();
  answerRequests(() => ({
    body: { assetId: '1', status: 'completed', playbackUrl: 'https://store/speech.mp3' },
  }));
});

function openPlayer(tracks: CommonAudioTrack[], options: Partial<CommonAudioPlayerOptions> = {}) {
  const statuses: string[] = [];
  const { result, rerender, unmount } = renderHook(
    (props: CommonAudioPlayerOptions) => {
      const player = useCommonAudioPlayer(props);
      if (player.status !== statuses.at(-1)) statuses.push(player.status);
      return player;
    },
    { initialProps: { tracks, ...options } },
  );
  const [device] = devicePlayers as [DevicePlayer];
  return {
    device,
    statuses,
    unmount,
    read: () => result.current,
    change: (next: CommonAudioTrack[]) => rerender({ tracks: next, ...options }),
    /** Lets the device find the source that it was given last, and play it. */
    sound: async (uri: string, from = 0) => {
      await waitFor(() => expect(device.uri).toBe(uri));
      act(() => device.sound(from));
      await waitFor(() => expect(device.isTold).toBe(true));
      act(() => device.sound());
    },
  };
}

test('a list plays from track to track without a flash of loading, stops after the last, and begins anew', async () => {
  const { device, statuses, read, sound } = openPlayer([a, b]);
  act(() => void read().play());
  await sound('file:///a.mp3');
  statuses.length = 0;

  act(device.finish);
  await sound('file:///b.mp3');
  expect(read().activeTrack).toBe(b);
  act(device.finish);
  expect(statuses).toEqual(['playing', 'paused']);
  expect(read().activeTrack).toBe(b);

  await act(async () => void read().play());
  await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
});

test('a next track that is silenced before a word of it was heard counts as paused', async () => {
  const { device, read, sound } = openPlayer([a, b]);
  act(() => void read().play());
  await sound('file:///a.mp3');
  act(device.finish);
  await waitFor(() => expect(device).toMatchObject({ uri: 'file:///b.mp3', isTold: true }));
  act(device.interrupt);
  act(() => device.sound());
  await waitFor(() => expect(read().status).toBe('paused'));
});

test('of two tracks asked for in a row, only the second is played', async () => {
  const { read, sound } = openPlayer([a, b, c]);
  let outcomes: unknown;
  act(() => {
    void Promise.all([read().playTrack('b'), read().playTrack('c')]).then((answers) => (outcomes = answers));
  });
  await sound('file:///c.mp3');
  expect(outcomes).toEqual([false, true]);
});

test('a recording plays on when it moves to the phone, also after a pause', async () => {
  const remote = { ...a, sourceUri: 'https://store/a.mp3?signature=1', sourceHash: 'a' } as CommonAudioTrack;
  const { device, read, change, sound } = openPlayer([remote]);
  act(() => void read().play());
  await sound('https://store/a.mp3?signature=1', 2);

  change([{ ...remote, sourceUri: 'file:///a.mp3' } as CommonAudioTrack]);
  expect(read()).toMatchObject({ status: 'playing', currentTime: 2 });
  await act(() => read().pause());
  act(() => device.sound());
  await act(async () => void (await read().play()));
  expect(device.uri).toBe('https://store/a.mp3?signature=1');
  expect(read().currentTime).toBe(2);
});

test('after a failure a recording is loaded anew and goes on where it was, at the second try too', async () => {
  const { device, read, sound } = openPlayer([a]);
  act(() => void read().play());
  await sound('file:///a.mp3', 2.5);

  act(device.break);
  expect(read()).toMatchObject({ status: 'error', errorMessage: '音频加载失败，请重试。' });
  device.uri = '';
  act(() => void read().retry());
  await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
  act(device.break);
  expect(read().status).toBe('error');

  device.uri = '';
  act(() => void read().retry());
  await sound('file:///a.mp3');
  expect(read()).toMatchObject({ status: 'playing', currentTime: 2.5, errorMessage: null });
  expect(device.position).toBe(2.5);
});

test('a place chosen before anything is loaded is where the first start begins', async () => {
  const { device, read, sound } = openPlayer([a]);
  await act(() => read().seekTo(2));
  expect(read().currentTime).toBe(2);
  act(() => void read().play());
  await sound('file:///a.mp3');
  expect(device.position).toBe(2);
});

test('a recording that was moved to its end begins anew, whether it was loaded then or not', async () => {
  const { device, read, sound } = openPlayer([{ ...a, durationSeconds: 3 } as CommonAudioTrack]);
  await act(() => read().seekTo(5));
  act(() => void read().play());
  await sound('file:///a.mp3');
  expect(device.position).toBe(0);

  await act(() => read().pause());
  await act(() => read().seekTo(5));
  act(() => device.sound(2.999)); // Phones round the place.
  expect(read().currentTime).toBe(2.999);
  await act(async () => void read().play());
  expect(device).toMatchObject({ isTold: true, position: 0 });
});

test('a pause while a recording is being loaded keeps it silent', async () => {
  const { device, read } = openPlayer([a]);
  let outcome: boolean | undefined;
  act(
    () =>
      void read()
        .play()
        .then((answer) => (outcome = answer)),
  );
  await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
  expect(read().status).toBe('loading');
  await act(() => read().pause());
  act(() => device.sound());
  await waitFor(() => expect(outcome).toBe(false));
  expect(device.isTold).toBe(false);
  expect(read().status).toBe('paused');
});

const remote = { ...a, sourceUri: 'https://store/a.mp3', downloadFirst: true } as CommonAudioTrack;

test.each([
  { loaded: 'the first sound', tracks: [a], prepare: () => {} },
  { loaded: 'a file that is fetched first', tracks: [remote], prepare: () => {} },
  { loaded: 'the next sound of a list', tracks: [b, a], prepare: (device: DevicePlayer) => device.finish() },
])('$loaded stays silent when the learner has left before it was there', async ({ tracks, prepare }) => {
  let letFileCome = () => {};
  const file = new Promise<void>((resolve) => (letFileCome = resolve));
  answerRequests(() => file.then(() => new Response('sound')));
  const { device, read, sound } = openPlayer(tracks);
  act(() => void read().play());
  if (tracks.length > 1) await sound('file:///b.mp3');
  act(() => prepare(device));
  act(leaveApplication);
  act(returnToApplication);
  await act(async () => {
    letFileCome();
    await new Promise((resolve) => setTimeout(resolve, 50));
  });
  act(() => device.sound());
  expect(device.isTold).toBe(false);
  expect(read()).toMatchObject({ status: 'paused', activeTrack: tracks.at(-1) });

  act(() => void read().play());
  await waitFor(() => expect(device.isTold).toBe(true));
  await act(async () => device.sound());
  expect(read().status).toBe('playing');
});

test('a sound that is over as soon as it is there is followed by the next', async () => {
  const { device, read } = openPlayer([a, b]);
  act(() => void read().play());
  await waitFor(() => expect(device.isTold).toBe(true));
  act(device.finish);
  await waitFor(() => expect(device.uri).toBe('file:///b.mp3'));
});

test('a recording that is not there after 15 seconds says so, and begins at the next press, not before', async () => {
  jest.useFakeTimers();
  const { device, read } = openPlayer([a]);
  act(() => void read().play());
  await act(() => jest.advanceTimersByTimeAsync(15_000));
  expect(read()).toMatchObject({ status: 'error', errorMessage: '音频加载超时，请重试。' });
  act(() => device.sound());
  expect(device.isTold).toBe(false);

  await act(async () => void read().play());
  act(() => device.sound());
  expect(device.isTold).toBe(true);
  expect(read()).toMatchObject({ status: 'playing', errorMessage: null });
  jest.useRealTimers();
});

test('a pause just after the start is seen, though the device tells of neither', async () => {
  const { device, read } = openPlayer([a]);
  act(() => void read().play());
  await waitFor(() => expect(device.uri).toBe('file:///a.mp3'));
  act(() => device.sound());
  await waitFor(() => expect(device.isTold).toBe(true));
  expect(read().status).toBe('playing');
  await act(() => read().pause());
  expect(read().status).toBe('paused');
});

test('speech and recordings follow each other, and another rate begins speech anew', async () => {
  const { device, read, sound } = openPlayer([speech('дом'), a]);
  act(() => void read().play());
  await waitFor(() => expect(devicePlayers).toHaveLength(2));
  act(() => devicePlayers[1]!.sound());
  expect(read()).toMatchObject({ status: 'playing', currentTime: 0 });

  act(() => void read().setRate(1.5));
  await waitFor(() => expect(devicePlayers).toHaveLength(3));
  expect(devicePlayers[1]!.isReleased).toBe(true);
  expect(devicePlayers[2]!.rate).toBe(1.5);
  act(() => devicePlayers[2]!.sound());
  act(() => devicePlayers[2]!.finish());

  await sound('file:///a.mp3');
  expect(read().activeTrack).toBe(a);
  expect(device.rate).toBe(1.5);
});

test('a recording falls silent when something else is spoken, and goes on at the next press', async () => {
  const { device, read, sound } = openPlayer([a]);
  act(() => void read().play());
  await sound('file:///a.mp3', 2);
  await act(async () => void playServerTtsText('слово', { preparedUri: 'file:///word.mp3' }));
  expect(read().status).toBe('paused');
  expect(device.isTold).toBe(false);
  await act(async () => void read().play());
  expect(read().currentTime).toBe(2);
});

test('speech that fails says so, to the screen and to whoever started it', async () => {
  answerRequests(() => ({ status: 500, body: { message: '暂时无法生成语音' } }));
  const { read } = openPlayer([speech('дом')]);
  await act(() => expect(read().play()).rejects.toThrow('暂时无法生成语音'));
  expect(read()).toMatchObject({ status: 'error', errorMessage: '暂时无法生成语音' });
});

test('a track plays on when the one before it leaves the list', async () => {
  const { read, change, sound } = openPlayer([a, b]);
  act(() => void read().playTrack(b.id));
  await sound('file:///b.mp3', 2);
  change([b]);
  expect(read()).toMatchObject({ activeTrack: b, status: 'playing', currentTime: 2 });
});

test('another track in the place of the active one ends what sounded', async () => {
  const { device, read, change, sound } = openPlayer([a, b]);
  act(() => void read().play());
  await sound('file:///a.mp3', 2);
  change([c]);
  expect(device.isTold).toBe(false);
  expect(read()).toMatchObject({ activeTrack: c, status: 'paused', currentTime: 0 });
});
