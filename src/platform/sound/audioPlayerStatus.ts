import type { PlatformAudioPlayer, PlatformAudioPlayerStatus } from './audioPlayer.types';
import { hasSameFields } from '../hasSameFields';

export const WITHOUT_SOURCE: PlatformAudioPlayerStatus = {
  isLoaded: false,
  playing: false,
  isBuffering: false,
  isInterrupted: false,
  didJustFinish: false,
  currentTime: 0,
  duration: 0,
  error: null,
  timeControlStatus: 'paused',
};

/**
 * What a player reports about its source. Devices repeat the end of a source, or take a failure back with the
 * next update; here either one is the last word until the player is told to go on.
 */
export function createAudioPlayerStatus() {
  const listeners = new Set<(status: PlatformAudioPlayerStatus) => void>();
  let current = WITHOUT_SOURCE;

  const publish = (next: PlatformAudioPlayerStatus) => {
    current = next;
    listeners.forEach((listener) => listener(next));
  };

  const addListener: PlatformAudioPlayer['addListener'] = (_event, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  };

  return {
    read: () => current,
    addListener,
    report: (update: Omit<PlatformAudioPlayerStatus, 'error'>) => {
      if (current.didJustFinish || current.error) return;
      if (!hasSameFields(update, current)) publish({ ...update, error: null });
    },
    reportFailure: (error = '音频加载失败，请重试。') => {
      if (!current.error) publish({ ...WITHOUT_SOURCE, error });
    },
    interrupt: () => {
      if (current.error || current.isInterrupted) return;
      const silent = { playing: false, isBuffering: false, timeControlStatus: 'paused' } as const;
      publish({ ...current, ...silent, isInterrupted: true });
    },
    /** The player was told to play on or to go elsewhere in its source. */
    leaveStop: () => {
      if (current.didJustFinish || current.isInterrupted) {
        publish({ ...current, didJustFinish: false, isInterrupted: false });
      }
    },
    startOver: () => publish(WITHOUT_SOURCE),
    close: () => listeners.clear(),
  };
}
