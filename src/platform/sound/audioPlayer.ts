import { createAudioPlayer, type AudioStatus } from 'expo-audio';
import { AppState } from 'react-native';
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
  const status = createAudioPlayerStatus();
  let source: PlatformAudioSource | null = null;
  /** Once it is, it stays so: Android takes it back whenever it buffers, as after each seek. */
  let isLoaded = false;
  let isWanted = false;
  let rate = 1;
  /** An iPhone's player ends the application when it is moved before it has anything to move in. */
  let startAtSeconds = 0;
  let silence: ReturnType<typeof setTimeout> | undefined;

  const report = (update: AudioStatus) => {
    // Android also says "playing" of what it was told to pause while it buffered.
    const isBuffering = isWanted && update.isBuffering;
    const playing = isWanted && update.playing && !isBuffering;
    status.report({
      isLoaded,
      playing,
      isBuffering,
      isInterrupted: !playing && status.read().isInterrupted,
      didJustFinish: update.didJustFinish,
      currentTime: update.currentTime,
      duration: update.duration,
      timeControlStatus: playing ? 'playing' : isBuffering ? 'waitingToPlayAtSpecifiedRate' : 'paused',
    });
  };

  player.addListener('playbackStatusUpdate', (update) => {
    if (source === null) return;
    if (update.error) return fail();
    if (!isLoaded) {
      // Updates about the former source may still be under way when it is replaced, even once the new one is loaded.
      const now = player.currentStatus;
      if (!update.isLoaded || !now.isLoaded) return;
      if (update.didJustFinish && now.currentTime < update.currentTime / 2) return;
      isLoaded = true;
      if (startAtSeconds > 0) void seekTo(startAtSeconds);
    }

    if (update.didJustFinish) pause();
    else if (isWanted) {
      watchForSilence();
      if (update.playing && Math.abs(update.playbackRate - rate) > 0.01) player.setPlaybackRate(rate);
    } else if (update.playing) player.pause();
    report(update);
  });

  const watchForSilence = () => {
    clearTimeout(silence);
    silence = setTimeout(() => {
      const { playing, isBuffering } = player.currentStatus;
      if (isLoaded && !playing && !isBuffering) status.interrupt();
    }, LASTING_SILENCE_MS);
  };

  // Also between two sounds: the next one must not begin in the learner's pocket.
  const leaving = AppState.addEventListener('change', (state) => {
    if (state !== 'background') return;
    pause();
    status.interrupt();
  });

  const start = () => {
    watchForSilence();
    if (AppState.currentState === 'background') return;
    try {
      player.play();
    } catch {
      fail(); // An iPhone refuses during a call.
    }
  };

  const fail = () => {
    clearTimeout(silence);
    isWanted = false;
    status.reportFailure();
  };

  const pause = () => {
    clearTimeout(silence);
    isWanted = false;
    player.pause();
  };

  const replace = (next: PlatformAudioSource | null) => {
    pause(); // It would play the new source at once.
    source = next;
    isLoaded = false;
    startAtSeconds = 0;
    status.startOver();
    if (next !== null) player.replace(next);
  };
  if (initialSource !== null) replace(initialSource);

  const seekTo = async (seconds: number) => {
    status.leaveStop();
    // Without the tolerance an iPhone takes the place that it finds soonest.
    if (isLoaded) await player.seekTo(seconds, 0, 0);
    else startAtSeconds = seconds;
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
      if (!didJustFinish) return start();
      // A phone's player stays at its end, and plays nothing there.
      void seekTo(0).then(() => isWanted && start());
    },
    pause,
    setPlaybackRate: (next) => {
      rate = next;
      player.setPlaybackRate(next);
    },
    seekTo,
    release: () => {
      leaving.remove();
      status.close();
      pause(); // Released while it sounds, an Android player goes on keeping other applications silent.
      player.remove();
      player.release();
    },
  };
};
