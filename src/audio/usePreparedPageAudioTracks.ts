import type { AskerToken } from '@/session/asker';
import type { CommonAudioFileTrack, CommonAudioTrack } from './commonAudioTracks';
import type { PageAudioItem } from './pageAudioItems';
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
    tracks: played.map((track, place) => playFromDevice(track, files[place])),
  };
}

function buildTrackAudioItems(tracks: CommonAudioTrack[]): PageAudioItem[] {
  return tracks.filter(isOnTheWeb).map((track) => {
    const key = buildPreparedTrackKey(track);
    const { sourceUri, requestHeaders } = track;
    return { requestKey: key, cacheKey: key, priority: 'page', sourceUri, requestHeaders };
  });
}

/**
 * What isn't on the device yet plays from the web, as does what the device has no room for: the page downloads it
 * already, and the player needn't do so once more before it sounds.
 */
function playFromDevice<Track extends CommonAudioTrack>(track: Track, file: string | undefined): Track {
  if (track.kind !== 'audio') return track;
  const isOnDevice = file !== undefined && file !== track.sourceUri;
  return {
    ...track,
    ...(isOnDevice && { sourceUri: file, requestHeaders: undefined }),
    downloadFirst: false,
  };
}

function buildPreparedTrackKey({ id, sourceHash, sourceUri }: CommonAudioFileTrack): string {
  return `${id}:${sourceHash || sourceUri}`;
}

function isOnTheWeb(track: CommonAudioTrack): track is CommonAudioFileTrack {
  return track.kind === 'audio' && /^https?:\/\//i.test(track.sourceUri);
}
