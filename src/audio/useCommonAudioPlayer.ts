import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { subscribeLeaving } from '@/platform/subscribeLeaving';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';
import { resolvePlatformAudioSourceForPlaybackAsync } from '@/platform/sound/remoteAudioCache';
import { usePlatformAudioPlayer } from '@/platform/sound/usePlatformAudioPlayer';
import { useScreenKeptAwake } from '@/platform/useScreenKeptAwake';
import { readLearnerMessage } from '@/session/requestErrors';
import {
  advancePlayer,
  createPlayerState,
  describePlayer,
  type CommonAudioPlayerStatus,
  type PlayerCommand,
  type PlayerEvent,
  type Playlist,
  type StartCommand,
} from './commonAudioPlayerState';
import {
  getPlayableTracks,
  getPlayerCapabilities,
  shouldShowPlaylist,
  type CommonAudioTrack,
  type PlayerCapabilities,
} from './commonAudioTracks';
import { executeAudioPlaybackRequest, waitForFreshLoadedAudioStatus } from './executeAudioPlaybackRequest';
import { hideSpeechProviderDetails } from './hideSpeechProviderDetails';
import {
  clampSeekTime,
  cyclePlaybackRateInOptions,
  isNativeSharedObjectNotFoundError,
  supportedPlaybackRates,
} from './playbackRules';
import { playServerTtsText, stopServerTtsAsync, subscribeServerTts } from './playServerTtsText';
import { reportUnplayableFile } from './unplayableFiles';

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
  /** Starts or resumes the active track, a finished one from its beginning. Answers whether it was started. */
  play: () => Promise<boolean>;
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

/** Carries out on the device what `advancePlayer` decides, and tells it what comes of that. */
function connectPlayer(device: PlatformAudioPlayer, initialPlaylist: Playlist, initialTrackId?: string) {
  let playlist = initialPlaylist;
  let rates: readonly number[] = supportedPlaybackRates;
  let state = createPlayerState(playlist, initialTrackId);
  let speech = new AbortController();
  let heldUri = '';
  const listeners = new Set<() => void>();
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };

  /** Answers whether the event has started a track. */
  const send = async (event: PlayerEvent): Promise<boolean> => {
    const step = advancePlayer(state, event, playlist);
    if (step.state !== state) {
      state = step.state;
      listeners.forEach((listener) => listener());
    }
    const outcomes = await Promise.all(step.commands.map(carryOut));
    return outcomes.includes('started');
  };

  const carryOut = (command: PlayerCommand): unknown => {
    switch (command.type) {
      case 'startFile':
        return startFile(command);
      case 'startSpeech':
        return startSpeech(command);
      case 'pauseFile':
        return unlessReleased(() => device.pause());
      case 'seekFile':
        return unlessReleased(async () => {
          await device.seekTo(command.seconds);
          void send({ type: 'sought', seconds: command.seconds });
        });
      case 'setFileRate':
        return unlessReleased(() => device.setPlaybackRate(command.rate));
      case 'stopSpeech':
        return speech.abort();
    }
  };

  const startFile = async ({ request, track, startAtSeconds }: StartCommand & { type: 'startFile' }) => {
    void stopServerTtsAsync(); // Also a word that another view speaks.
    const isCurrent = () => state.request === request;
    try {
      const { started } = await executeAudioPlaybackRequest({
        track,
        adapter: {
          configure: configurePlatformAudioForPlaybackAsync,
          replace: (source) => {
            device.replace(source);
            heldUri = typeof source === 'string' ? source : source.uri;
            void send({ type: 'sourceReplaced', request });
          },
          setRate: () => device.setPlaybackRate(state.rate),
          seekTo: (seconds) => device.seekTo(clampSeekTime(seconds, device.currentStatus.duration)),
          play: () => device.play(),
        },
        // By its identity: the same recording may meanwhile have another address.
        currentSourceUri: state.heldIdentity === state.activeIdentity ? track.sourceUri : null,
        status: device.currentStatus,
        isCurrent,
        rate: state.rate,
        startAtSeconds: startAtSeconds ?? undefined,
        resolveSource: ({ sourceUri, requestHeaders, downloadFirst, title }) =>
          resolvePlatformAudioSourceForPlaybackAsync({
            uri: sourceUri,
            headers: requestHeaders,
            downloadFirst,
            name: title,
          }),
        waitUntilReady: () =>
          waitForFreshLoadedAudioStatus({ isCurrent, readStatus: () => device.currentStatus, subscribe }),
      });
      if (started) void send({ type: 'started', request, startedAtSeconds: startAtSeconds });
      else void send({ type: 'notStarted', request });
      return started && 'started';
    } catch (failure) {
      void send({ type: 'failed', request, message: readLearnerMessage(failure) ?? '音频播放失败' });
    }
  };

  const startSpeech = async ({ request, track }: StartCommand & { type: 'startSpeech' }) => {
    speech = new AbortController();
    await playServerTtsText(track.text, {
      descriptor: track.descriptor,
      rate: state.rate,
      signal: speech.signal,
      onStart: () => void send({ type: 'speechSounded', request }),
      onStopped: () => void send({ type: 'speechStopped', request }),
      // Nobody waits for a track that follows by itself.
      onDone: () => void send({ type: 'speechFinished', request }).catch(() => {}),
      onError: (failure) => {
        const message = hideSpeechProviderDetails(readLearnerMessage(failure), '语音播放失败');
        void send({ type: 'failed', request, message });
      },
    });
    return state.request === request && 'started';
  };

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
    seekBy: (deltaSeconds) => {
      return operations.seekTo(describe().currentTime + deltaSeconds);
    },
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
      const reports = device.addListener('playbackStatusUpdate', (status) => {
        if (status.error) reportUnplayableFile(heldUri);
        void send({ type: 'deviceReported', status }).catch(() => {});
      });
      // A word that is spoken in the sheet above, say, isn't talked over.
      const endWatch = subscribeServerTts((signal) => {
        if (signal !== speech.signal && (describe().isPlaying || isAwaited())) void operations.pause();
      });
      // What sounds, a phone silences itself; browsers let it sound on.
      const endStay = subscribeLeaving(() => {
        if (isAwaited()) void operations.pause();
      });
      return () => {
        endWatch();
        endStay();
        reports.remove();
        void operations.pause();
      };
    },
  };
}

/** A screen may still pause its player when that has closed with it. */
async function unlessReleased(action: () => void | Promise<void>): Promise<void> {
  try {
    await action();
  } catch (failure) {
    if (!isNativeSharedObjectNotFoundError(failure)) throw failure;
  }
}
