import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { subscribeLeaving } from '@/platform/subscribeLeaving';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { usePlatformAudioPlayer } from '@/platform/sound/usePlatformAudioPlayer';
import { useScreenKeptAwake } from '@/platform/useScreenKeptAwake';
import {
  advancePlayer,
  createPlayerState,
  describePlayer,
  type CommonAudioPlayerStatus,
  type PlayerEvent,
  type Playlist,
} from './commonAudioPlayerState';
import {
  getPlayableTracks,
  getPlayerCapabilities,
  shouldShowPlaylist,
  type CommonAudioTrack,
  type PlayerCapabilities,
} from './commonAudioTracks';
import { createPlayerOutput } from './createPlayerOutput';
import { cyclePlaybackRateInOptions, supportedPlaybackRates } from './playbackRules';
import { subscribeServerTts } from './playServerTtsText';

export type { CommonAudioPlayerStatus } from './commonAudioPlayerState';

export type CommonAudioPlayerOptions<Track extends CommonAudioTrack = CommonAudioTrack> = {
  /** Those that can't be played are left out. */
  tracks: Track[];
  /** The active track at first, if it is there; later changes mean nothing. */
  initialTrackId?: string;
  autoAdvanceEnabled?: boolean;
  playlistEnabled?: boolean;
  playbackRates?: readonly number[];
  /** How often `currentTime` is brought up to date. */
  statusUpdateIntervalMs?: number;
};

export type CommonAudioPlayerController<Track extends CommonAudioTrack = CommonAudioTrack> =
  CommonAudioPlayerOperations & {
    tracks: Track[];
    activeTrack: Track | null;
    activeIndex: number;
    status: CommonAudioPlayerStatus;
    isPlaying: boolean;
    isLoading: boolean;
    /** In seconds, like `duration`, which is 0 while nobody knows it. */
    currentTime: number;
    duration: number;
    rate: number;
    playbackRates: readonly number[];
    errorMessage: string | null;
    /** Another number once something else was wanted of the player, a pause included. */
    request: number;
    capabilities: PlayerCapabilities;
    canShowPlaylist: boolean;
    canSwitchTracks: boolean;
  };

/**
 * The same functions at every drawing. A start that fails says so in the player's status; of a speech track it
 * also fails the operation that started it.
 */
type CommonAudioPlayerOperations = {
  /**
   * Starts or resumes the active track, a finished one from its beginning, and a list that has played to its end from
   * its first track. Answers whether it was started.
   */
  play: () => Promise<boolean>;
  /** Makes this track active, and starts or resumes it, also at the end of the list. */
  playTrack: (id: string) => Promise<boolean>;
  playFrom: (seconds: number) => Promise<void>;
  pause: () => Promise<void>;
  /** Pauses and returns to the beginning. */
  stop: () => Promise<void>;
  /** Of a recording that is not loaded yet: where it will begin. */
  seekTo: (seconds: number) => Promise<void>;
  seekBy: (deltaSeconds: number) => Promise<void>;
  setRate: (rate: number) => Promise<void>;
  cycleRate: () => Promise<void>;
  /** After the last track comes the first, and before the first the last. */
  playNext: () => Promise<void>;
  playPrevious: () => Promise<void>;
  /** Makes a track active without playing it. */
  selectTrack: (id: string) => Promise<void>;
  /** Loads the active track anew and goes on where it failed. */
  retry: () => Promise<void>;
};

/** Plays a screen's list of recordings and speech, one at a time, until the screen closes. */
export function useCommonAudioPlayer<Track extends CommonAudioTrack>({
  tracks,
  initialTrackId,
  autoAdvanceEnabled = true,
  playlistEnabled = true,
  playbackRates = supportedPlaybackRates,
  statusUpdateIntervalMs = 100,
}: CommonAudioPlayerOptions<Track>): CommonAudioPlayerController<Track> {
  const device = usePlatformAudioPlayer(null, { updateInterval: statusUpdateIntervalMs });
  const playable = getPlayableTracks(tracks);
  const playlist = { tracks: playable, autoAdvanceEnabled };

  const [player] = useState(() => connectPlayer(device, playlist, initialTrackId));
  const known = useSyncExternalStore(player.subscribe, player.read);
  // The player hears of a new list only once it is drawn; what is drawn fits the list at once.
  const { state } = advancePlayer(known, { type: 'playlistChanged' }, playlist);

  // Before the effects of any view that may press play in one.
  useLayoutEffect(() => player.changeSettings(playlist, playbackRates));
  useEffect(() => player.open(), [player]);

  const activeTrack = playable[state.activeIndex] ?? null;
  const description = describePlayer(state, activeTrack);
  useScreenKeptAwake(description.isPlaying || description.isLoading);
  return {
    ...player.operations,
    ...description,
    tracks: playable,
    activeTrack,
    activeIndex: state.activeIndex,
    request: state.request,
    rate: state.rate,
    playbackRates,
    capabilities: getPlayerCapabilities(activeTrack),
    canShowPlaylist: shouldShowPlaylist(playable, playlistEnabled),
    canSwitchTracks: playable.length > 1,
  };
}

/** Holds a player's state: `advancePlayer` decides what comes next, and the output carries it out. */
function connectPlayer(device: PlatformAudioPlayer, initialPlaylist: Playlist, initialTrackId?: string) {
  let playlist = initialPlaylist;
  let rates: readonly number[] = supportedPlaybackRates;
  let state = createPlayerState(playlist, initialTrackId);
  const listeners = new Set<() => void>();
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };

  const output = createPlayerOutput(device, { read: () => state, subscribe, send });

  /** Answers whether the event has started a track. */
  async function send(event: PlayerEvent): Promise<boolean> {
    const step = advancePlayer(state, event, playlist);
    if (step.state !== state) {
      state = step.state;
      listeners.forEach((listener) => listener());
    }
    const outcomes = await Promise.all(step.commands.map(output.carryOut));
    return outcomes.includes('started');
  }

  const describe = () => describePlayer(state, playlist.tracks[state.activeIndex] ?? null);
  /** Something was asked for and isn't heard yet: a start, the rest of a sound, or the next try after a failure. */
  const isAwaited = () => {
    const { isLoading, errorMessage } = describe();
    return isLoading || state.isStarting || state.isHandingOver || errorMessage !== null;
  };

  const operations: CommonAudioPlayerOperations = {
    play: () => send({ type: 'play' }),
    playTrack: (id) => send({ type: 'playTrack', id }),
    playFrom: async (seconds) => void (await send({ type: 'playFrom', seconds })),
    pause: async () => void (await send({ type: 'pause' })),
    stop: async () => void (await send({ type: 'stop' })),
    seekTo: async (seconds) => void (await send({ type: 'seekTo', seconds })),
    seekBy: (deltaSeconds) => operations.seekTo(describe().currentTime + deltaSeconds),
    setRate: async (rate) => void (await send({ type: 'setRate', rate })),
    cycleRate: () => operations.setRate(cyclePlaybackRateInOptions(state.rate, rates)),
    playNext: async () => void (await send({ type: 'step', by: 1 })),
    playPrevious: async () => void (await send({ type: 'step', by: -1 })),
    selectTrack: async (id) => void (await send({ type: 'selectTrack', id })),
    retry: async () => void (await send({ type: 'retry' })),
  };

  return {
    operations,
    read: () => state,
    subscribe,
    changeSettings: (nextPlaylist: Playlist, nextRates: readonly number[]) => {
      playlist = nextPlaylist;
      rates = nextRates;
      void send({ type: 'playlistChanged' });
    },
    open: () => {
      const endReports = output.followDevice();
      // A word that is spoken in the sheet above, say, isn't talked over.
      const endWatch = subscribeServerTts((signal) => {
        if (!output.isOwnSpeech(signal) && (describe().isPlaying || isAwaited())) void operations.pause();
      });
      // What sounds, a phone silences itself; browsers let it sound on.
      const endStay = subscribeLeaving(() => {
        if (isAwaited()) void operations.pause();
      });
      return () => {
        endWatch();
        endStay();
        endReports();
        void operations.pause();
      };
    },
  };
}
