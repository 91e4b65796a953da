/*
 * Describes the query that fetches the word timings of one track, and fills the query cache with
 * them ahead of use. The hook starts the prefetch, which builds each query with
 * `buildReadingArticleTimingQuery`, so whoever builds it from the same type and track finds the
 * cached result.
 */
import { type QueryClient, queryOptions, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { PAGE_AUDIO_WINDOW_SIZE } from '@/audio/pageAudioWindows';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import { learningQueryKeys } from '../learningQueries';
import type { LearningDetailType } from '../readingRecords';
import { fetchReadingArticleTimingSidecar, type ReadingArticleTimingResult } from './readingArticleTimings';

const AVAILABLE_TIMING_STALE_MS = 20 * 60_000;

/** What is not available is asked for again at the next use. */
export function getReadingArticleTimingStaleTime(result: ReadingArticleTimingResult | undefined): number {
  return result?.available ? AVAILABLE_TIMING_STALE_MS : 0;
}

type TimedTrack = Pick<ReadingArticleTrack, 'timingUri' | 'sourceHash' | 'timingRequestHeaders'>;

export function buildReadingArticleTimingQuery(
  type: LearningDetailType,
  { timingUri, sourceHash, timingRequestHeaders }: TimedTrack,
) {
  // The request headers are not part of the key: new headers alone lead to the same cache entry.
  return queryOptions({
    queryKey: learningQueryKeys.timing(type, timingUri ?? '', sourceHash),
    queryFn: ({ signal }) =>
      fetchReadingArticleTimingSidecar(timingUri, sourceHash, signal, timingRequestHeaders),
    meta: { suppressGlobalError: true },
  });
}

type TimingPrefetch = { queryClient: QueryClient; type: LearningDetailType; tracks: ReadingArticleTrack[] };

/** Fetches window after window, so that the timings don't crowd out the audio that they belong to. */
export async function prefetchReadingArticleTimings({ queryClient, type, tracks }: TimingPrefetch) {
  // Tracks without an address or a hash are dropped before the windows are cut, so they take up no
  // place in one.
  const timed = tracks.filter(({ timingUri, sourceHash }) => timingUri && sourceHash);
  for (let next = 0; next < timed.length; next += PAGE_AUDIO_WINDOW_SIZE) {
    const window = timed.slice(next, next + PAGE_AUDIO_WINDOW_SIZE);
    // The next window waits for the slowest fetch of this one. `prefetchQuery` doesn't reject when
    // a fetch fails, so one failure doesn't stop the windows after it.
    await Promise.all(
      window.map((track) => queryClient.prefetchQuery(buildReadingArticleTimingQuery(type, track))),
    );
  }
}

export function useReadingArticleTimingPrefetch(
  tracks: ReadingArticleTrack[],
  type: LearningDetailType,
): void {
  const queryClient = useQueryClient();
  // Runs again when `tracks` is a new array, even one with equal contents, so callers should keep
  // it stable between renders.
  useEffect(() => {
    void prefetchReadingArticleTimings({ queryClient, type, tracks });
  }, [queryClient, type, tracks]);
}
