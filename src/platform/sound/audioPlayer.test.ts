import { Platform } from 'react-native';
import { devicePlayers, phone } from '../../../test/deviceSound';
import { leaveApplication, returnToApplication } from '../../../test/leaveApplication';
import { createPlatformAudioPlayer } from './audioPlayer';
import type { PlatformAudioPlayerStatus } from './audioPlayer.types';

beforeEach(() => {
  jest.useFakeTimers();
  devicePlayers.length = 0;
  returnToApplication();
});

function openPlayer() {
  const player = createPlatformAudioPlayer('file:///a.mp3');
  const device = devicePlayers.at(-1)!;
  const reported: PlatformAudioPlayerStatus[] = [];
  player.addListener('playbackStatusUpdate', (status) => reported.push(status));
  return { player, device, reported };
}

function playFrom(seconds: number) {
  const opened = openPlayer();
  opened.player.play();
  opened.device.sound(seconds);
  return opened;
}

describe.each(['android', 'ios'] as const)('a player on %s', (system) => {
  beforeEach(() => {
    phone.system = system;
    jest.replaceProperty(Platform, 'OS', system);
  });

  test('stays loaded and paused in its place while it waits for more of its source', () => {
    const { player, device } = playFrom(2);
    device.stall();
    expect(player.currentStatus).toMatchObject({ isLoaded: true, isBuffering: true, currentTime: 2 });

    player.pause();
    device.stall();
    expect(player.currentStatus).toMatchObject({
      isLoaded: true,
      playing: false,
      timeControlStatus: 'paused',
    });
  });

  test('begins at a place that was asked for before it had loaded anything, and is not heard before it', async () => {
    const { player, device } = openPlayer();
    await player.seekTo(2);
    player.play();
    expect(device.isTold).toBe(false);
    device.sound();
    expect(player.currentStatus.currentTime).toBe(2);
    await jest.advanceTimersByTimeAsync(0);
    expect(device).toMatchObject({ position: 2, isTold: true });
  });

  test("holds the phone's sound again when it goes on after a wait", () => {
    const { device } = playFrom(2);
    device.stall();
    device.sound();
    expect(device.holdsPhonesSound).toBe(true);
  });

  test('fails when its beginning is not there again after 20 seconds', () => {
    const { player, device, reported } = playFrom(1);
    device.finish();
    device.seekTo = () => new Promise(() => {});
    player.play();
    jest.advanceTimersByTime(21_000);
    expect(reported.at(-1)).toMatchObject({ error: '音频加载失败，请重试。' });
  });

  test.each([
    { moment: 'in the middle of a sound', open: () => playFrom(1) },
    { moment: 'before the first of it', open: openPlayer },
  ])('fails when nothing arrives for 20 seconds $moment, unless it is paused', ({ open }) => {
    const { player, device, reported } = open();
    device.stall();
    player.play();
    jest.advanceTimersByTime(19_000);
    expect(player.currentStatus).toMatchObject({ isBuffering: true, error: null });
    player.pause();
    jest.advanceTimersByTime(60_000);
    expect(player.currentStatus).toMatchObject({ isBuffering: false, error: null });

    player.play();
    device.stall();
    jest.advanceTimersByTime(21_000);
    expect(reported.at(-1)).toMatchObject({ error: '音频加载失败，请重试。' });
    device.sound();
    expect(device.isTold).toBe(false);
  });

  test('stays silent when the learner has left before anything had loaded, until the next press', () => {
    const { player, device } = openPlayer();
    player.play();
    leaveApplication();
    returnToApplication();
    device.sound();
    jest.advanceTimersByTime(1_000);
    expect(device.isTold).toBe(false);
    expect(player.currentStatus).toMatchObject({ playing: false, isInterrupted: true });
    player.play();
    expect(device.isTold).toBe(true);
  });

  test('tells the end of a sound that was over before a word of it arrived, and nothing of the former one', () => {
    const { player, device, reported } = playFrom(1);
    device.isSlow = true;
    device.finish();
    player.replace('file:///b.mp3');
    reported.length = 0;
    device.deliver();
    expect(reported).toEqual([]);

    player.play();
    device.finish();
    player.replace('file:///c.mp3');
    device.sound(0);
    device.deliver();
    expect(reported.some(({ didJustFinish }) => didJustFinish)).toBe(false);

    player.play();
    device.sound();
    device.finish();
    device.deliver();
    expect(reported.at(-1)).toMatchObject({ isLoaded: true, didJustFinish: true });
  });

  test('tells its end once, stays silent when moved from there, and plays again from the start', async () => {
    const { player, device, reported } = playFrom(1);
    device.finish();
    device.sound();
    device.finish();
    expect(reported.filter(({ didJustFinish }) => didJustFinish)).toHaveLength(1);

    await player.seekTo(2);
    expect(device.isTold).toBe(false);

    player.play();
    device.finish();
    player.play();
    await jest.advanceTimersByTimeAsync(0);
    expect(device).toMatchObject({ isTold: true, position: 0 });
    expect(player.currentStatus.didJustFinish).toBe(false);
  });

  test('goes on after a call at its own speed, unless the learner has paused it meanwhile', () => {
    const { player, device } = playFrom(1);
    player.setPlaybackRate(0.75);
    device.interrupt();
    device.resumeByItself();
    expect(device).toMatchObject({ isTold: true, soundingRate: 0.75 });

    device.interrupt();
    player.pause();
    device.resumeByItself();
    expect(device.isTold).toBe(false);
    expect(player.currentStatus.playing).toBe(false);
  });

  test('tells of a lasting silence that nobody asked for, and of none while one state follows another', () => {
    const { player, device, reported } = playFrom(1);
    device.interrupt();
    device.resumeByItself();
    jest.advanceTimersByTime(1_000);
    expect(reported.some(({ isInterrupted }) => isInterrupted)).toBe(false);

    device.interrupt();
    jest.advanceTimersByTime(1_000);
    expect(player.currentStatus).toMatchObject({ isInterrupted: true, playing: false });
    player.play();
    expect(player.currentStatus.isInterrupted).toBe(false);
  });

  test('falls silent when the learner leaves the application, and stays so until the next press', () => {
    const { player, device } = playFrom(1);
    leaveApplication();
    expect(player.currentStatus).toMatchObject({ isInterrupted: true, playing: false, currentTime: 1 });
    device.resumeByItself();
    expect(device.isTold).toBe(false);

    player.play(); // The next word of a list, say, which was still being fetched.
    expect(device.isTold).toBe(false);
    jest.advanceTimersByTime(1_000);
    expect(player.currentStatus.isInterrupted).toBe(true);

    returnToApplication();
    player.play();
    expect(device.isTold).toBe(true);
  });

  test('tells a failure once, whatever follows, and loads the source anew when played again', () => {
    const { player, device, reported } = playFrom(1);
    reported.length = 0;
    device.break();
    device.stall();
    expect(reported.map(({ error }) => error)).toEqual(['音频加载失败，请重试。']);

    device.uri = '';
    player.play();
    expect(device.uri).toBe('file:///a.mp3');
    expect(player.currentStatus.error).toBeNull();
  });
});
