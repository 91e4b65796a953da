import type { AudioStatus } from 'expo-audio';
import { createPlatformAudioPlayer } from './audioPlayer';
import type { PlatformAudioPlayerStatus } from './audioPlayer.types';

type Tell = (update: Partial<AudioStatus>) => void;

/** A phone's player, told by the test what to report. */
const mockDevice = {
  isLoaded: false,
  tell: (() => {}) as Tell,
  play: jest.fn(),
  pause: jest.fn(),
  replace: jest.fn((): void => void (mockDevice.isLoaded = false)),
  seekTo: jest.fn(async () => {}),
  addListener: (_event: string, listener: Tell): void => void (mockDevice.tell = listener),
};
jest.mock('expo-audio', () => ({ createAudioPlayer: () => mockDevice }));

const playing = { isLoaded: true, playing: true, currentTime: 1, duration: 3, didJustFinish: false };

function openPlayer() {
  const player = createPlatformAudioPlayer('file:///a.mp3');
  mockDevice.isLoaded = true;
  mockDevice.tell(playing);
  const reported: PlatformAudioPlayerStatus[] = [];
  player.addListener('playbackStatusUpdate', (status) => reported.push(status));
  return { player, reported };
}

beforeEach(() => jest.clearAllMocks());

test('a late word about the former source does not make the new one look loaded', () => {
  const { player } = openPlayer();

  player.replace('file:///b.mp3');
  expect(player.currentStatus.isLoaded).toBe(false);
  mockDevice.tell({ ...playing, didJustFinish: true });
  expect(player.currentStatus).toMatchObject({ isLoaded: false, didJustFinish: false });

  mockDevice.isLoaded = true;
  mockDevice.tell({ ...playing, currentTime: 0 });
  expect(player.currentStatus.isLoaded).toBe(true);
});

test('the end is reported once, and playing again begins at the start', () => {
  const { player, reported } = openPlayer();

  mockDevice.tell({ ...playing, playing: false, didJustFinish: true });
  mockDevice.tell({ ...playing, playing: false });
  mockDevice.tell({ ...playing, playing: false, didJustFinish: true });
  expect(reported.map((status) => status.didJustFinish)).toEqual([true]);

  player.play();
  expect(mockDevice.seekTo).toHaveBeenCalledWith(0);
  expect(player.currentStatus.didJustFinish).toBe(false);
});

test('a failure is reported once, outlasts the next update, and playing again loads the source anew', () => {
  const { player, reported } = openPlayer();

  mockDevice.tell({ ...playing, error: 'Source error' });
  mockDevice.tell({ isLoaded: false, playing: false, error: null });
  expect(reported.map((status) => status.error)).toEqual(['音频加载失败，请重试。']);

  player.play();
  expect(mockDevice.replace).toHaveBeenLastCalledWith('file:///a.mp3');
  expect(player.currentStatus.error).toBeNull();
});
