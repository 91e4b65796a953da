import { createAudioPlayer } from 'expo-audio';
import type {
  CreatePlatformAudioPlayer,
  PlatformAudioPlayerStatus,
  PlatformAudioSource,
} from './audioPlayer.types';
import { createAudioPlayerStatus } from './audioPlayerStatus';

/** A player that belongs to no view: whoever makes it releases it. Views use `usePlatformAudioPlayer`. */
export const createPlatformAudioPlayer: CreatePlatformAudioPlayer = (initialSource = null, options) => {
  const player = createAudioPlayer(null, options);
  const status = createAudioPlayerStatus();
  let source: PlatformAudioSource | null = null;
  let isLoading = false;

  player.addListener('playbackStatusUpdate', (update) => {
    if (source === null) return;
    // Updates about the former source may still be under way when it is replaced.
    if (isLoading && update.isLoaded && !player.isLoaded) return;
    if (update.isLoaded) isLoading = false;
    if (update.error) return status.reportFailure();
    status.report({
      isLoaded: update.isLoaded,
      playing: update.playing,
      isBuffering: update.isBuffering,
      didJustFinish: update.didJustFinish,
      currentTime: update.currentTime,
      duration: update.duration,
      timeControlStatus: update.timeControlStatus as PlatformAudioPlayerStatus['timeControlStatus'],
    });
  });

  const replace = (next: PlatformAudioSource | null) => {
    player.pause(); // It would play the new source at once.
    source = next;
    isLoading = true;
    status.startOver();
    if (next !== null) player.replace(next);
  };
  if (initialSource !== null) replace(initialSource);

  return {
    get currentStatus() {
      return status.read();
    },
    addListener: status.addListener,
    replace,
    play: () => {
      const { error, didJustFinish } = status.read();
      if (error) replace(source);
      if (didJustFinish) void player.seekTo(0); // A phone's player stays at its end.
      status.leaveEnd();
      if (source !== null) player.play();
    },
    pause: () => player.pause(),
    setPlaybackRate: (rate) => player.setPlaybackRate(rate),
    seekTo: async (seconds) => {
      status.leaveEnd();
      await player.seekTo(seconds);
    },
    release: () => {
      status.close();
      player.remove();
      player.release();
    },
  };
};
