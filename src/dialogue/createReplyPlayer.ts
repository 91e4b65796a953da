import type { AudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import { stopServerTtsAsync } from '@/audio/playServerTtsText';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';

const LOADING_POLL_MS = 120;
/** After so many the file counts as one that can't be played. */
const MAX_LOADING_POLLS = 18;

type Sound = { onEnd: () => void; isPlaying: boolean };

/** Plays the partner's answers, one at a time and never over a recording. */
export function createReplyPlayer(
  player: PlatformAudioPlayer,
  lifecycle: AudioRecordingLifecycleCoordinator,
) {
  let current: Sound | null = null;

  const leave = (sound: Sound) => {
    if (current !== sound) return;
    current = null;
    sound.onEnd();
  };
  player.addListener('playbackStatusUpdate', ({ isInterrupted, didJustFinish, error }) => {
    // The end of an earlier file may be told late.
    if (!current?.isPlaying || !(isInterrupted || didJustFinish || error)) return;
    if (isInterrupted) pause(); // The device might go on by itself.
    leave(current);
  });

  const pause = () => {
    try {
      player.pause();
    } catch {
      // Nothing was loaded yet.
    }
  };

  return {
    /** Takes the place of what plays. `onEnd` is told once, also when the file can't be played, but not after `stop`. */
    play: async (
      uri: string,
      rate: number,
      { onStart, onEnd }: { onStart: () => void; onEnd: () => void },
    ) => {
      const sound: Sound = { onEnd, isPlaying: false };
      current = sound;
      const isWanted = () => current === sound;
      try {
        const isLoading = await lifecycle.runPlayback(isWanted, async () => {
          await configurePlatformAudioForPlaybackAsync();
          await stopServerTtsAsync().catch(() => {});
          if (!isWanted()) return;
          pause();
          player.replace({ uri });
        });
        for (let poll = 0; isLoading && poll < MAX_LOADING_POLLS; poll += 1) {
          await new Promise((resolve) => setTimeout(resolve, LOADING_POLL_MS));
          if (!isWanted()) return;
          if (!player.currentStatus.isLoaded) continue;
          player.setPlaybackRate(rate);
          player.play();
          sound.isPlaying = true;
          return onStart();
        }
      } catch {
        // Told like an end: the answer can be read, and played again.
      }
      leave(sound);
    },

    stop: () => {
      current = null;
      pause();
      return stopServerTtsAsync().catch(() => {});
    },
  };
}
