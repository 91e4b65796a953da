import { type QueryClient, queryOptions, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { PAGE_AUDIO_WINDOW_SIZE } from '@/audio/pageAudioWindows';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import { fetchReadingArticleTimingSidecar, type ReadingArticleTimingResult } from './readingArticleTimings';

const AVAILABLE_TIMING_STALE_MS = 20 * 60_000;

export function getReadingArticleTimingQueryKey(
  sourceKey: string,
  timingUri: string | null,
  sourceHash: string,
) {
  return [sourceKey, 'article', 'timing', timingUri, sourceHash] as const;
}

/** What is not available is asked for again at the next use. */
export function getReadingArticleTimingStaleTime(result: ReadingArticleTimingResult | undefined): number {
  return result?.available ? AVAILABLE_TIMING_STALE_MS : 0;
}

type TimedTrack = Pick<ReadingArticleTrack, 'timingUri' | 'sourceHash' | 'timingRequestHeaders'>;

export function buildReadingArticleTimingQuery(
  sourceKey: string,
  { timingUri, sourceHash, timingRequestHeaders }: TimedTrack,
) {
  return queryOptions({
    queryKey: getReadingArticleTimingQueryKey(sourceKey, timingUri, sourceHash),
    queryFn: ({ signal }) =>
      fetchReadingArticleTimingSidecar(timingUri, sourceHash, signal, timingRequestHeaders),
    meta: { suppressGlobalError: true },
  });
}

type TimingPrefetch = { queryClient: QueryClient; sourceKey: string; tracks: ReadingArticleTrack[] };

/** Fetches window after window, so that the timings don't crowd out the audio that they belong to. */
export async function prefetchReadingArticleTimings({ queryClient, sourceKey, tracks }: TimingPrefetch) {
  const timed = tracks.filter(({ timingUri, sourceHash }) => timingUri && sourceHash);
  for (let next = 0; next < timed.length; next += PAGE_AUDIO_WINDOW_SIZE) {
    const window = timed.slice(next, next + PAGE_AUDIO_WINDOW_SIZE);
    await Promise.all(
      window.map((track) => queryClient.prefetchQuery(buildReadingArticleTimingQuery(sourceKey, track))),
    );
  }
}

export function useReadingArticleTimingPrefetch(tracks: ReadingArticleTrack[], sourceKey: string): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    void prefetchReadingArticleTimings({ queryClient, sourceKey, tracks });
  }, [queryClient, sourceKey, tracks]);
}
