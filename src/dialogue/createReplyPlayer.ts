import type { AudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import { stopServerTtsAsync } from '@/audio/playServerTtsText';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';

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
      const isAllowed = await lifecycle
        .runPlayback(isWanted, async () => {
          await configurePlatformAudioForPlaybackAsync();
          await stopServerTtsAsync().catch(() => {});
          if (!isWanted()) return;
          player.replace({ uri });
          player.setPlaybackRate(rate);
          sound.isPlaying = true;
          onStart();
          player.play();
        })
        .catch(() => false);
      // Told like an end: the answer can be read, and played again.
      if (!isAllowed) leave(sound);
    },

    stop: () => {
      current = null;
      pause();
      return stopServerTtsAsync().catch(() => {});
    },
  };
}
