import type { AskerToken } from '@/session/asker';
import type { CommonAudioFileTrack, CommonAudioTrack } from './commonAudioTracks';
import type { GetPageAudioItemState, PageAudioItem } from './pageAudioItems';
import type { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import { usePageAudioFiles, usePageAudioPrefetch } from './usePageAudioPrefetch';

export type PreparedPageAudioTracks<Track extends CommonAudioTrack> = {
  /** For the gate that holds the page back until its first audio is there. */
  items: PageAudioItem[];
  manager: PageAudioPrefetchManager;
  /** For the player: each recording plays from the device as soon as it has arrived there. */
  tracks: Track[];
};

export function usePreparedPageAudioTracks<Track extends CommonAudioTrack>(
  tracks: Track[],
  accessToken: AskerToken,
  /** Those that the player has now: only their files redraw the page. */
  played: Track[] = tracks,
): PreparedPageAudioTracks<Track> {
  const items = buildTrackAudioItems(tracks);
  const manager = usePageAudioPrefetch(items, accessToken);
  const files = usePageAudioFiles(
    manager,
    played.map((track) => (isOnTheWeb(track) ? buildPreparedTrackKey(track) : '')),
  );
  return {
    items,
    manager,
    tracks: played.map((track, place) =>
      files[place]
        ? { ...track, sourceUri: files[place], requestHeaders: undefined, downloadFirst: false }
        : track,
    ),
  };
}

function buildTrackAudioItems(tracks: CommonAudioTrack[]): PageAudioItem[] {
  return tracks.filter(isOnTheWeb).map((track) => {
    const key = buildPreparedTrackKey(track);
    const { sourceUri, requestHeaders } = track;
    return { requestKey: key, cacheKey: key, priority: 'page', sourceUri, requestHeaders };
  });
}

export function resolvePreparedPageAudioTracks<Track extends CommonAudioTrack>(
  tracks: Track[],
  getState: GetPageAudioItemState,
): Track[] {
  return tracks.map((track) => {
    const { localUri } = isOnTheWeb(track) ? getState(buildPreparedTrackKey(track)) : {};
    return localUri
      ? { ...track, sourceUri: localUri, requestHeaders: undefined, downloadFirst: false }
      : track;
  });
}

function buildPreparedTrackKey({ id, sourceHash, sourceUri }: CommonAudioFileTrack): string {
  return `${id}:${sourceHash || sourceUri}`;
}

function isOnTheWeb(track: CommonAudioTrack): track is CommonAudioFileTrack {
  return track.kind === 'audio' && /^https?:\/\//i.test(track.sourceUri);
}
