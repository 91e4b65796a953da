/*
 * Hands a single track to the shared audio player, starts it, and passes playback errors up to the
 * parent.
 */
import { useEffect, useEffectEvent } from 'react';

import { CommonAudioPlayer } from '@/audio/CommonAudioPlayer';
import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { AUDIO_SEEK_STEP_SECONDS } from '@/audio/playbackRules';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';

const PLAYBACK_RATES = [0.75, 1, 1.25, 1.5];

type DubbingDockProps = { track: CommonAudioFileTrack; onFailure: (message: string) => void };

/** Plays each track that it is handed from its beginning. The sound ends with it. */
export function DubbingDock({ track, onFailure }: DubbingDockProps) {
  // The list holds just this track, so there is nothing to move on to.
  const player = useCommonAudioPlayer({
    tracks: [track],
    playlistEnabled: false,
    playbackRates: PLAYBACK_RATES,
  });
  const { errorMessage } = player;

  // As an effect event it reads the latest player and error without depending on them: a rerender
  // doesn't restart the sound, but another track object does, even one with equal contents. After
  // an error it retries.
  const start = useEffectEvent(() => void (errorMessage ? player.retry() : player.playFrom(0)));
  useEffect(() => start(), [track]);

  const reportFailure = useEffectEvent(onFailure);
  useEffect(() => {
    if (errorMessage) reportFailure(errorMessage);
  }, [errorMessage]);

  return (
    <CommonAudioPlayer
      player={player}
      mode="bottomDock"
      progressMode="time"
      seekStepSeconds={AUDIO_SEEK_STEP_SECONDS}
    />
  );
}
