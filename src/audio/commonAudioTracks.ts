import type { OnDemandTtsDescriptor } from '@/contracts';

type TrackHeading = {
  /** Names the track within its list. */
  id: string;
  title: string;
  subtitle?: string;
};

/** A recording, on the device or on the web. */
export type CommonAudioFileTrack = TrackHeading & {
  kind: 'audio';
  sourceUri: string;
  requestHeaders?: Record<string, string>;
  /** Stands for the content: with it, a track stays the same when its address changes. */
  sourceHash?: string;
  /** For as long as the player doesn't know better. */
  durationSeconds?: number;
  /** Fetch the whole file before playing, and keep it. */
  downloadFirst?: boolean;
};

/** Speech that the server makes of learning content. */
export type CommonAudioSpeechTrack = TrackHeading & {
  kind: 'tts';
  text: string;
  descriptor: OnDemandTtsDescriptor;
  /** "ru-RU" or "zh-CN". */
  language: string;
};

/** What a listening screen gives its player. Screens may add fields of their own and find them again. */
export type CommonAudioTrack = CommonAudioFileTrack | CommonAudioSpeechTrack;

export function isPlayableTrack(track: CommonAudioTrack): boolean {
  const content = track.kind === 'audio' ? track.sourceUri : track.text;
  return [track.id, track.title, content].every((text) => text?.trim());
}

export function getPlayableTracks<Track extends CommonAudioTrack>(tracks: Track[]): Track[] {
  return tracks.filter(isPlayableTrack);
}

export function hasMultiplePlayableTracks(tracks: CommonAudioTrack[]): boolean {
  return getPlayableTracks(tracks).length > 1;
}

export function shouldShowPlaylist(tracks: CommonAudioTrack[], playlistEnabled = true): boolean {
  return playlistEnabled && hasMultiplePlayableTracks(tracks);
}

export type PlayerCapabilities = {
  canPlayPause: boolean;
  canSeek: boolean;
  canSetRate: boolean;
  hasReliableProgress: boolean;
  hasDuration: boolean;
};

export const emptyCapabilities: PlayerCapabilities = {
  canPlayPause: false,
  canSeek: false,
  canSetRate: false,
  hasReliableProgress: false,
  hasDuration: false,
};

export function getPlayerCapabilities(track?: CommonAudioTrack | null): PlayerCapabilities {
  if (!track) return emptyCapabilities;
  const isFile = track.kind === 'audio';
  return {
    canPlayPause: true,
    canSeek: isFile,
    canSetRate: true,
    hasReliableProgress: isFile,
    hasDuration: isFile,
  };
}

/** Two tracks with one identity sound the same: going from one to the other, a player plays on. */
export function getPlayerTrackIdentity(track?: CommonAudioTrack | null): string {
  if (!track) return '';
  if (track.kind === 'tts') return `tts:${track.id}:${track.text}`;
  const { id, sourceHash, sourceUri, requestHeaders = {} } = track;
  return `audio:${id}:${sourceHash?.trim() || `${sourceUri}:${JSON.stringify(requestHeaders)}`}`;
}

/** What the player knows, or the track says beforehand, in seconds; 0 when nobody knows. */
export function getTrackDuration(track: CommonAudioTrack | null | undefined, playerDuration: number): number {
  if (!track) return 0;
  if (Number.isFinite(playerDuration) && playerDuration > 0) return playerDuration;
  return (track.kind === 'audio' && track.durationSeconds) || 0;
}
