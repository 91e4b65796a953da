/*
 * Loads the word timings of the active track and works out from the player's time which word is
 * being spoken. When those timings have no address or could not be fetched, it asks the caller
 * once to refresh the item, whose new track then feeds the query again.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';

import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import type { ReadingArticleTrack } from '../articlePlaybackTracks';
import type { LearningDetailType } from '../readingRecords';
import { findActiveReadingArticleWord } from '../spokenWord/findActiveReadingArticleWord';
import {
  buildReadingArticleTimingQuery,
  getReadingArticleTimingStaleTime,
} from '../spokenWord/readingArticleTimingQueries';

/** The word that the player has come to, in the track that it plays or holds. */
export function useSpokenReadingWord(
  type: LearningDetailType,
  { activeTrack, currentTime }: CommonAudioPlayerController<ReadingArticleTrack>,
  isTrackActive: boolean,
  onRefresh: () => Promise<unknown>,
) {
  const { id = '', timingUri = null, sourceHash = '', timingRequestHeaders } = activeTrack ?? {};
  const { data: timing } = useQuery({
    ...buildReadingArticleTimingQuery(type, { timingUri, sourceHash, timingRequestHeaders }),
    enabled: Boolean(timingUri && sourceHash),
    staleTime: ({ state }) => getReadingArticleTimingStaleTime(state.data),
  });

  // The server may have made the times since, or signed their address anew.
  const hasFailed = timing?.available === false && timing.reason === 'fetch-failed';
  const problem = timingUri ? hasFailed && 'failed' : 'missing';
  // A track "a" with hash "h" and no address gives "a:h:missing". The hash is in the key so that a
  // changed recording may ask again.
  const problemKey = isTrackActive && problem ? `${id}:${sourceHash}:${problem}` : undefined;
  const askedForKey = useRef<string>(undefined);
  const refresh = useEffectEvent(() => void onRefresh());
  useEffect(() => {
    if (problemKey === undefined || problemKey === askedForKey.current) return;
    // Noted before the refresh starts, so a refresh that brings back the same problem doesn't ask
    // in a loop.
    askedForKey.current = problemKey;
    refresh();
  }, [problemKey]);

  return findActiveReadingArticleWord({
    track: activeTrack,
    timing,
    currentTimeSeconds: currentTime,
    isTrackActive,
  });
}
