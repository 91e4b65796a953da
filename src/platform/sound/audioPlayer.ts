import { createAudioPlayer, type AudioStatus } from 'expo-audio';
import { AppState } from 'react-native';
import { getOperatingSystem } from '../operatingSystem';
import { subscribeLeaving } from '../subscribeLeaving';
import type { CreatePlatformAudioPlayer, PlatformAudioSource } from './audioPlayer.types';
import { createAudioPlayerStatus } from './audioPlayerStatus';

/** Devices also fall silent for a moment on their way from one state to another. */
const LASTING_SILENCE_MS = 500;

/**
 * A player that belongs to no view: whoever makes it releases it. Views use `usePlatformAudioPlayer`.
 *
 * What the learner wants is kept here, since a phone's player has a will of its own: it goes on after a call though
 * it was paused meanwhile, begins again when it is moved from its end, and forgets its speed.
 */
export const createPlatformAudioPlayer: CreatePlatformAudioPlayer = (initialSource = null, options) => {
  // An iPhone would end the session of the whole application after each pause, and so cut off a recording.
  const player = createAudioPlayer(null, { ...options, keepAudioSessionActive: true });
  const status = createAudioPlayerStatus(() => fail());
  let source: PlatformAudioSource | null = null;
  /** Once it is, it stays so: Android takes it back whenever it buffers, as after each seek. */
  let isLoaded = false;
  /** The learner wants to hear it. The device is told so once it stands where it shall begin. */
  let isWanted = false;
  let isTold = false;
  let rate = 1;
  /** Where the device is being taken: an iPhone's would end the application before it has anything to move in. */
  let target: { seconds: number } | null = null;
  let silence: ReturnType<typeof setTimeout> | undefined;

  const report = (update: AudioStatus) => {
    const told = describeUpdate(update, { isTold, isLoaded, isWanted });
    status.report({
      ...told,
      isInterrupted: !told.playing && status.read().isInterrupted,
      currentTime: target?.seconds ?? update.currentTime,
    });
  };

  player.addListener('playbackStatusUpdate', (update) => {
    if (source === null) return;
    if (update.error) return fail();
    if (!isLoaded) {
      if (!update.isLoaded || isOutdated(update, player.currentStatus)) return;
      isLoaded = true;
      if (target !== null) void startFrom(target.seconds);
    }

    if (update.didJustFinish) pause();
    else if (isTold) {
      watchForSilence();
      // Android gives the phone's sound back whenever a player waits, as after each seek, and asks for it in `play` alone.
      const hasWaited = update.playing && !update.isBuffering && status.read().isBuffering;
      if (hasWaited && getOperatingSystem() === 'android') start();
      if (update.playing && Math.abs(update.playbackRate - rate) > 0.01) player.setPlaybackRate(rate);
    } else if (update.playing) player.pause();
    report(update);
  });

  const watchForSilence = () => {
    clearTimeout(silence);
    silence = setTimeout(() => {
      const now = player.currentStatus;
      if (isTold && isLoaded && !now.playing && !now.isBuffering) status.interrupt();
      else report(now); // Devices say nothing of their waiting before the first of a source has arrived.
    }, LASTING_SILENCE_MS);
  };

  const interrupt = () => {
    pause();
    status.interrupt();
  };
  const endWatch = subscribeLeaving(interrupt);

  const start = () => {
    // Between two sounds, say: the next one must not begin in the learner's pocket, nor when he comes back.
    if (AppState.currentState === 'background') return interrupt();
    isTold = true;
    watchForSilence();
    try {
      player.play();
    } catch {
      fail(); // An iPhone refuses during a call.
    }
  };

  const startFrom = async (seconds: number) => {
    watchForSilence();
    await seekTo(seconds);
    if (isWanted) start();
  };

  const fail = () => {
    pause(); // A device may still hope for the rest of its source.
    status.reportFailure();
  };

  const pause = () => {
    clearTimeout(silence);
    isWanted = false;
    isTold = false;
    player.pause();
    status.endWait();
  };

  const replace = (next: PlatformAudioSource | null) => {
    pause(); // It would play the new source at once.
    source = next;
    isLoaded = false;
    target = null;
    status.startOver();
    if (next !== null) player.replace(next);
  };
  if (initialSource !== null) replace(initialSource);

  const seekTo = async (seconds: number) => {
    status.leaveStop();
    const place = { seconds };
    target = place;
    if (!isLoaded) return;
    // Without the tolerance an iPhone takes the place that it finds soonest.
    await player.seekTo(seconds, 0, 0).finally(() => {
      if (target === place) target = null;
    });
  };

  return {
    get currentStatus() {
      return status.read();
    },
    addListener: status.addListener,
    replace,
    play: () => {
      const { error, didJustFinish } = status.read();
      if (source === null) return;
      if (error) replace(source);
      status.leaveStop();
      isWanted = true;
      // A phone's player stays at its end, and plays nothing there.
      if (didJustFinish) void startFrom(0);
      // One that shall begin elsewhere would let a word of its beginning be heard.
      else if (isLoaded || target === null) start();
    },
    pause,
    setPlaybackRate: (next) => {
      rate = next;
      player.setPlaybackRate(next);
    },
    seekTo,
    release: () => {
      endWatch();
      status.close();
      pause(); // Released while it sounds, an Android player goes on keeping other applications silent.
      player.remove();
      player.release();
    },
  };
};

/** Updates about the former source may still be under way when it is replaced, even once the new one is loaded. */
function isOutdated(update: AudioStatus, now: AudioStatus): boolean {
  return !now.isLoaded || (update.didJustFinish && now.currentTime < update.currentTime / 2);
}

/** What an update means for a player that was told to play, or not, and whose source is there, or not yet. */
function describeUpdate(
  update: AudioStatus,
  { isTold, isLoaded, isWanted }: { isTold: boolean; isLoaded: boolean; isWanted: boolean },
) {
  // Before it is told, a player that is wanted is still on its way to the place where it begins.
  const isBuffering = isTold ? update.isBuffering || !isLoaded : isWanted;
  // Android also says "playing" of what it was told to pause while it buffered.
  const playing = isTold && update.playing && !isBuffering;
  return {
    isLoaded,
    playing,
    isBuffering,
    didJustFinish: update.didJustFinish,
    duration: update.duration,
    timeControlStatus: playing ? 'playing' : isBuffering ? 'waitingToPlayAtSpecifiedRate' : 'paused',
  } as const;
}
