import { useEffect, useEffectEvent, useRef } from 'react';

import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';

/**
 * The address of a recording may have expired: the first failure of a track asks for the item anew and tries once
 * more. What fails again is left to the learner.
 */
export function useRetryAfterAudioError(
  { activeTrack, errorMessage, retry }: CommonAudioPlayerController,
  onRefresh: () => Promise<unknown>,
): void {
  const retriedTrackId = useRef<string>(undefined);
  const failedTrackId = errorMessage !== null && activeTrack?.kind === 'audio' ? activeTrack.id : undefined;

  const refreshAndRetry = useEffectEvent(async () => {
    await onRefresh();
    // The player learns of the fresh addresses with the next drawing.
    setTimeout(() => void retry());
  });
  useEffect(() => {
    if (failedTrackId === undefined || failedTrackId === retriedTrackId.current) return;
    retriedTrackId.current = failedTrackId;
    void refreshAndRetry();
  }, [failedTrackId]);
}
