import { useEffect, useEffectEvent, useRef } from 'react';

import type { CommonAudioTrack } from '@/audio/commonAudioTracks';
import {
  type CommonAudioPlayerController,
  type CommonAudioPlayerOptions,
  useCommonAudioPlayer,
} from '@/audio/useCommonAudioPlayer';
import { useRestUnderOtherPages } from '@/audio/useRestUnderOtherPages';
import { subscribeServerHealthy } from '@/session/eventChannels';
import { isAnswered } from '@/session/requestErrors';

/** Slower than elsewhere: here learners follow each word. */
const PLAYBACK_RATES = [0.5, 0.75, 1, 1.25, 1.5, 2];

/**
 * The player of an article, an episode or a list of sentences. It rests while another page lies over this one, which
 * has no button for it. `onRefresh` asks for what is played again.
 */
export function useLearningPlayer<Track extends CommonAudioTrack>(
  options: CommonAudioPlayerOptions<Track>,
  onRefresh: () => Promise<unknown>,
): CommonAudioPlayerController<Track> {
  const player = useCommonAudioPlayer({ playlistEnabled: false, playbackRates: PLAYBACK_RATES, ...options });
  useRestUnderOtherPages(player.pause);
  useRetryAfterError(player, onRefresh);
  return player;
}

/**
 * The address of a recording may have expired, or the learner be in a tunnel: the first failure of a track asks for the
 * item anew, until the server answers, and goes on from there. What fails again before it has sounded is left to the
 * learner, and so is what he has left, paused or started himself meanwhile.
 */
function useRetryAfterError(
  { activeTrack, errorMessage, request, isPlaying, currentTime, retry }: CommonAudioPlayerController,
  onRefresh: () => Promise<unknown>,
): void {
  const retried = useRef<{ trackId: string; seconds: number }>(undefined);
  const failedTrackId = errorMessage !== null && activeTrack?.kind === 'audio' ? activeTrack.id : undefined;

  const refresh = useEffectEvent(onRefresh);
  const goOn = useEffectEvent(() => void retry());
  const isFirstFailure = useEffectEvent((trackId: string) => {
    if (trackId === retried.current?.trackId) return false;
    retried.current = { trackId, seconds: currentTime };
    return true;
  });
  useEffect(() => {
    if (failedTrackId === undefined || !isFirstFailure(failedTrackId)) return;
    let isAwaited = true;
    let isAsking = false;
    const askAndGoOn = async () => {
      if (isAsking) return;
      isAsking = true;
      const { error } = ((await refresh()) ?? {}) as { error?: object | null };
      isAsking = false;
      // Without a status it is the connection's own failure. Once the server is there, it is asked again.
      if (error && !('status' in error && isAnswered(error))) return;
      // The player learns of the fresh addresses with the next drawing.
      setTimeout(() => isAwaited && goOn());
    };
    void askAndGoOn();
    const endWatch = subscribeServerHealthy(() => void askAndGoOn());
    return () => {
      isAwaited = false;
      endWatch();
    };
  }, [failedTrackId, request]);

  useEffect(() => {
    if (isPlaying && retried.current && currentTime > retried.current.seconds) retried.current = undefined;
  }, [isPlaying, currentTime]);
}
