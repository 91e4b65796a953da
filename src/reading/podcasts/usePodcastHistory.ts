import { useEffect, useEffectEvent, useRef } from 'react';

import {
  getPodcastHistory,
  savePodcastHistoryItem,
  savePodcastPlaybackPosition,
} from '@/storage/podcastHistory';
import type { Podcast } from '../readingRecords';

const SAVE_STEP_MS = 5000;

/** Goes on where the learner stopped last time, and keeps the place. All failures cost no more than the place. */
export function usePodcastHistory(
  podcast: Podcast,
  currentTimeSeconds: number,
  seekTo: (seconds: number) => Promise<void>,
): void {
  const positionMs = Math.floor(currentTimeSeconds * 1000);
  const resume = useEffectEvent((storedMs: number) => {
    // A learner who is faster than the history has chosen another place.
    const hasMoved = positionMs >= SAVE_STEP_MS;
    // The last place that was saved of an episode heard to its end.
    const isOver = podcast.durationMs > 0 && podcast.durationMs - storedMs < SAVE_STEP_MS;
    const placeMs = isOver ? 0 : storedMs;
    if (placeMs > 0 && !hasMoved) void seekTo(placeMs / 1000);
    savePodcastHistoryItem(podcast, hasMoved ? positionMs : placeMs).catch(() => {});
  });
  useEffect(() => {
    let isOpen = true;
    getPodcastHistory().then(
      (history) => isOpen && resume(history.find(({ id }) => id === podcast.id)?.positionMs ?? 0),
      // Where the history can't be read, writing to it could wipe out the place.
      () => {},
    );
    return () => {
      isOpen = false;
    };
  }, [podcast.id]);

  const savedPositionMs = useRef(0);
  useEffect(() => {
    if (positionMs <= 0 || Math.abs(positionMs - savedPositionMs.current) < SAVE_STEP_MS) return;
    savedPositionMs.current = positionMs;
    savePodcastPlaybackPosition(podcast.id, positionMs).catch(() => {});
  }, [podcast.id, positionMs]);
}
