import { useEffect, useState } from 'react';

import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import type { FollowReadingTarget } from '../followReading/followReadingRecords';
import type { PodcastSubtitleCue } from '../readingRecords';
import {
  isPodcastCueSegmentOver,
  type PodcastCueSegment,
  resolvePodcastCueSegmentEndMs,
} from './podcastCues';

/** Plays a single cue of the episode, for the learner who reads it aloud. */
export function useCueRepetition(
  { request, errorMessage, isPlaying, isLoading, currentTime, playFrom, pause }: CommonAudioPlayerController,
  cues: PodcastSubtitleCue[],
) {
  const [segment, setSegment] = useState<PodcastCueSegment | null>(null);
  const [isStarting, setIsStarting] = useState(false);
  const isRepeating = segment !== null && isPlaying;
  const isPending = isStarting || isLoading;

  // Whatever else is wanted of the player, a pause included, is about the episode, which plays on beyond the cue.
  // After a failure the player goes on with what it was told.
  const hasFailed = errorMessage !== null;
  const [known, setKnown] = useState({ request, hasFailed });
  if (request !== known.request) {
    setKnown({ request, hasFailed });
    if (!isStarting && !hasFailed && !known.hasFailed) setSegment(null);
  }

  useEffect(() => {
    if (!segment || !isPlaying || !isPodcastCueSegmentOver(segment, currentTime * 1000, Date.now())) return;
    void pause();
  }, [segment, isPlaying, currentTime, pause]);

  return {
    isRepeating,
    isPending,
    /** The episode plays on beyond the cue. */
    forget() {
      setSegment(null);
      setIsStarting(false);
    },
    async toggle({ segmentIndex, startMs, endMs }: FollowReadingTarget) {
      setSegment(null);
      if (isRepeating || isPending) return pause();
      if (startMs === undefined || endMs === undefined || endMs <= startMs) return;
      const cue = cues.find(({ index }) => index === segmentIndex);
      const stopMs = cue ? resolvePodcastCueSegmentEndMs(cue, cues) : endMs;
      const started = { startMs, endMs: stopMs, requestedAtMs: Date.now() };
      setSegment(started);
      setIsStarting(true);
      await playFrom(startMs / 1000);
      // Loading may have taken its time, and the learner may have called it off.
      setSegment((present) => (present === started ? { ...started, requestedAtMs: Date.now() } : present));
      setIsStarting(false);
    },
  };
}
