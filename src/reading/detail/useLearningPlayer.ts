import { useCallback, useEffect, useEffectEvent, useRef } from 'react';

import type { CommonAudioTrack } from '@/audio/commonAudioTracks';
import {
  type CommonAudioPlayerController,
  type CommonAudioPlayerOptions,
  useCommonAudioPlayer,
} from '@/audio/useCommonAudioPlayer';
import { useAppFocusEffect } from '@/platform/router';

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
  const { pause } = player;
  // Made anew at a drawing, the effect would pause what plays.
  useAppFocusEffect(useCallback(() => () => void pause(), [pause]));
  useRetryAfterError(player, onRefresh);
  return player;
}

/** Who has waited longer has turned to something else. */
const LONGEST_REFRESH_MS = 5_000;

/**
 * The address of a recording may have expired: the first failure of a track asks for the item anew and tries once
 * more. What fails again before it has sounded is left to the learner, and so is what the learner has left meanwhile.
 */
function useRetryAfterError(
  { activeTrack, errorMessage, request, isPlaying, currentTime, retry }: CommonAudioPlayerController,
  onRefresh: () => Promise<unknown>,
): void {
  const retried = useRef<{ trackId: string; seconds: number }>(undefined);
  const failedTrackId = errorMessage !== null && activeTrack?.kind === 'audio' ? activeTrack.id : undefined;

  const retryUnlessLeft = useEffectEvent((failedRequest: number, failedAt: number) => {
    const isPrompt = Date.now() - failedAt < LONGEST_REFRESH_MS;
    if (failedTrackId !== undefined && request === failedRequest && isPrompt) void retry();
  });
  const refreshAndRetry = useEffectEvent(async (trackId: string) => {
    retried.current = { trackId, seconds: currentTime };
    const failedAt = Date.now();
    await onRefresh();
    // The player learns of the fresh addresses with the next drawing.
    setTimeout(() => retryUnlessLeft(request, failedAt));
  });
  useEffect(() => {
    if (failedTrackId === undefined || failedTrackId === retried.current?.trackId) return;
    void refreshAndRetry(failedTrackId);
  }, [failedTrackId]);

  useEffect(() => {
    if (isPlaying && retried.current && currentTime > retried.current.seconds) retried.current = undefined;
  }, [isPlaying, currentTime]);
}
