import type { PlatformAudioPlayer, PlatformAudioPlayerStatus } from './audioPlayer.types';
import { hasSameFields } from '../hasSameFields';

/** An iPhone says nothing of a connection that broke, and would wait for more of the sound for ever. */
const LONGEST_STALL_MS = 20_000;

const SILENT = { playing: false, isBuffering: false, timeControlStatus: 'paused' } as const;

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
 * next update; here either one is the last word until the player is told to go on. `onStall` is told when a player has
 * waited for its source too long.
 */
export function createAudioPlayerStatus(onStall: () => void) {
  const listeners = new Set<(status: PlatformAudioPlayerStatus) => void>();
  let current = WITHOUT_SOURCE;
  let stall: ReturnType<typeof setTimeout> | undefined;

  const endStall = () => {
    clearTimeout(stall);
    stall = undefined;
  };

  const publish = (next: PlatformAudioPlayerStatus) => {
    current = next;
    if (!next.isBuffering) endStall();
    else stall ??= setTimeout(onStall, LONGEST_STALL_MS);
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
      publish({ ...current, ...SILENT, isInterrupted: true });
    },
    /** The player was told to pause. A device that waits for its source may not say so. */
    endWait: () => {
      if (current.isBuffering) publish({ ...current, ...SILENT });
    },
    /** The player was told to play on or to go elsewhere in its source. */
    leaveStop: () => {
      if (current.didJustFinish || current.isInterrupted) {
        publish({ ...current, didJustFinish: false, isInterrupted: false });
      }
    },
    startOver: () => publish(WITHOUT_SOURCE),
    close: () => {
      listeners.clear();
      endStall();
    },
  };
}
