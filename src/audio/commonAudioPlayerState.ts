import type { PlatformAudioPlayerStatus } from '@/platform/sound/audioPlayer.types';
import { WITHOUT_SOURCE } from '@/platform/sound/audioPlayerStatus';
import {
  getPlayerTrackIdentity,
  getTrackDuration,
  type CommonAudioFileTrack,
  type CommonAudioSpeechTrack,
  type CommonAudioTrack,
} from './commonAudioTracks';
import { clampSeekTime, shouldTreatAudioAsLoading } from './playbackRules';

/** A recording is never "ended": at its end it is paused. */
export type CommonAudioPlayerStatus = 'idle' | 'loading' | 'playing' | 'paused' | 'ended' | 'error';

export type Playlist = {
  /** Playable ones only. */
  tracks: CommonAudioTrack[];
  autoAdvanceEnabled: boolean;
};

export type PlayerState = {
  activeIndex: number;
  /** Another identity is another sound: whatever was under way for the former one is over. */
  activeIdentity: string;
  rate: number;
  errorMessage: string | null;
  /** Goes up whenever something else is wanted. What an older request reports changes nothing. */
  request: number;
  /** The active recording is being loaded, or taken to the place where it begins. */
  isStarting: boolean;
  /** One track hands over to the next, which counts as playing before it sounds: the screen must not flicker. */
  isHandingOver: boolean;
  /** Where the active recording begins when it starts next; null for where the device stands. */
  startAtSeconds: number | null;
  /** Of the active track while that is speech. */
  speechStatus: Exclude<CommonAudioPlayerStatus, 'error'>;
  device: PlatformAudioPlayerStatus;
  /** The identity of the track that the device has loaded: its reports concern no other. */
  heldIdentity: string;
};

export type PlayerEvent =
  // What the learner or the screen wants.
  | { type: 'play' }
  | { type: 'playFrom'; seconds: number }
  | { type: 'playTrack'; id: string }
  | { type: 'step'; by: 1 | -1 }
  | { type: 'selectTrack'; id: string }
  | { type: 'pause' }
  | { type: 'stop' }
  | { type: 'seekTo'; seconds: number }
  | { type: 'setRate'; rate: number }
  | { type: 'retry' }
  | { type: 'playlistChanged' }
  // What comes of it.
  | { type: 'deviceReported'; status: PlatformAudioPlayerStatus }
  | { type: 'sought'; seconds: number }
  | { type: 'sourceReplaced'; request: number }
  | { type: 'started'; request: number; startedAtSeconds: number | null }
  | { type: 'speechSounded' | 'speechStopped' | 'speechFinished'; request: number }
  | { type: 'failed'; request: number; message: string };

export type StartCommand =
  | { type: 'startFile'; request: number; track: CommonAudioFileTrack; startAtSeconds: number | null }
  | { type: 'startSpeech'; request: number; track: CommonAudioSpeechTrack };

export type PlayerCommand =
  | StartCommand
  | { type: 'pauseFile' }
  | { type: 'seekFile'; seconds: number }
  | { type: 'setFileRate'; rate: number }
  | { type: 'stopSpeech' };

type PlayerStep = { state: PlayerState; commands: PlayerCommand[] };

/** Phones round the place that they were taken to: one that was moved to its end may stand just before it. */
const INAUDIBLE_SECONDS = 0.05;

const SILENCE: PlayerCommand[] = [{ type: 'pauseFile' }, { type: 'stopSpeech' }];

export function createPlayerState({ tracks }: Playlist, initialTrackId?: string): PlayerState {
  const activeIndex = Math.max(
    0,
    tracks.findIndex(({ id }) => id === initialTrackId),
  );
  return {
    activeIndex,
    activeIdentity: getPlayerTrackIdentity(tracks[activeIndex]),
    rate: 1,
    errorMessage: null,
    request: 0,
    isStarting: false,
    isHandingOver: false,
    startAtSeconds: null,
    speechStatus: 'idle',
    device: WITHOUT_SOURCE,
    heldIdentity: '',
  };
}

/** The next state of a player, and what to do for it, in this order. */
export function advancePlayer(state: PlayerState, event: PlayerEvent, playlist: Playlist): PlayerStep {
  if ('request' in event && event.request !== state.request) return stay(state);
  const { tracks } = playlist;
  const track = tracks[state.activeIndex];

  switch (event.type) {
    case 'play':
      return isHeardOut(state, playlist) ? handOver(state, 0, playlist) : start(halt(state), playlist);

    case 'playFrom':
      return start({ ...halt(state), startAtSeconds: Math.max(0, event.seconds) }, playlist);

    case 'playTrack': {
      const index = tracks.findIndex(({ id }) => id === event.id);
      return index < 0 ? stay(state) : handOver(state, index, playlist);
    }
    case 'step': {
      const count = tracks.length;
      return count < 2
        ? stay(state)
        : handOver(state, (state.activeIndex + event.by + count) % count, playlist);
    }
    case 'selectTrack': {
      const index = tracks.findIndex(({ id }) => id === event.id);
      if (index < 0 || index === state.activeIndex) return stay(state);
      return { state: activate(halt(state), index, playlist), commands: SILENCE };
    }
    case 'pause':
      return { state: { ...silence(state), speechStatus: 'paused' }, commands: SILENCE };

    case 'stop':
      return {
        state: { ...silence(state), startAtSeconds: null },
        commands: holdsActive(state) ? [...SILENCE, { type: 'seekFile', seconds: 0 }] : SILENCE,
      };

    case 'seekTo': {
      if (track?.kind !== 'audio') return stay(state);
      const seconds = clampSeekTime(event.seconds, getTrackDuration(track, readActiveDevice(state).duration));
      const canSeek = readActiveDevice(state).isLoaded && state.startAtSeconds === null;
      if (canSeek) return { state, commands: [{ type: 'seekFile', seconds }] };
      return stay({ ...state, startAtSeconds: seconds });
    }
    case 'setRate': {
      const next = { ...state, rate: event.rate };
      if (track?.kind === 'audio') {
        return { state: next, commands: [{ type: 'setFileRate', rate: event.rate }] };
      }
      // Speech has no rate that could be changed on the way.
      const isSpeaking = state.speechStatus === 'loading' || state.speechStatus === 'playing';
      return isSpeaking ? start(halt(next), playlist) : stay(next);
    }
    case 'retry':
      // Without a held track it is loaded afresh.
      return start({ ...halt(state), startAtSeconds: readPlace(state), heldIdentity: '' }, playlist);

    case 'playlistChanged': {
      const isActive = (each?: CommonAudioTrack) => getPlayerTrackIdentity(each) === state.activeIdentity;
      if (isActive(track)) return stay(state);
      // It may have moved: learners take tracks off the list while another one sounds.
      const movedTo = tracks.findIndex(isActive);
      if (movedTo >= 0) return stay({ ...state, activeIndex: movedTo });
      const activeIndex = Math.max(0, Math.min(state.activeIndex, tracks.length - 1));
      return { state: activate(halt(state), activeIndex, playlist), commands: SILENCE };
    }

    case 'deviceReported':
      return followDevice(state, event.status, playlist);

    case 'sought':
      // The device will say so itself, a moment later.
      return stay(standAt(state, event.seconds));

    case 'sourceReplaced':
      return stay({ ...state, heldIdentity: state.activeIdentity });

    case 'started': {
      // A short sound may be over by now.
      if (state.device.didJustFinish) return endTrack(state, playlist);
      const { startAtSeconds } = state;
      const next = startAtSeconds === null ? state : standAt(state, startAtSeconds);
      const wasSought = startAtSeconds !== null && startAtSeconds !== event.startedAtSeconds;
      return {
        state: {
          ...next,
          device: { ...next.device, playing: true },
          isStarting: false,
          startAtSeconds: null,
        },
        commands: wasSought ? [{ type: 'seekFile', seconds: startAtSeconds }] : [],
      };
    }

    case 'failed':
      return {
        state: { ...halt(state), startAtSeconds: readPlace(state), errorMessage: event.message },
        commands: [{ type: 'pauseFile' }], // It may have been told to play, and still load.
      };

    case 'speechSounded':
      return stay({ ...state, isHandingOver: false, speechStatus: 'playing' });

    case 'speechStopped':
      return stay({ ...halt(state), speechStatus: 'paused' });

    case 'speechFinished':
      return goOn(state, playlist) ?? stay({ ...halt(state), speechStatus: 'ended' });
  }
}

const stay = (state: PlayerState): PlayerStep => ({ state, commands: [] });

/** Whatever was under way is no longer wanted. */
function halt(state: PlayerState): PlayerState {
  return {
    ...state,
    request: state.request + 1,
    isStarting: false,
    isHandingOver: false,
    speechStatus: 'idle',
  };
}

/** Also a recording that counts as playing before the device says so: of a start that short, it may say nothing. */
function silence(state: PlayerState): PlayerState {
  return { ...halt(state), device: { ...state.device, playing: false } };
}

function activate(state: PlayerState, activeIndex: number, { tracks }: Playlist): PlayerState {
  const activeIdentity = getPlayerTrackIdentity(tracks[activeIndex]);
  const startAtSeconds = activeIdentity === state.activeIdentity ? state.startAtSeconds : null;
  return { ...state, activeIndex, activeIdentity, startAtSeconds, errorMessage: null };
}

function start(state: PlayerState, { tracks }: Playlist): PlayerStep {
  const track = tracks[state.activeIndex];
  if (!track) return stay(state);
  const { request } = state;
  const next = { ...state, errorMessage: null };
  if (track.kind === 'tts') {
    return {
      state: { ...next, speechStatus: 'loading', startAtSeconds: null },
      commands: [{ type: 'startSpeech', request, track }],
    };
  }
  const startAtSeconds = standsAtEnd(state, track) ? 0 : state.startAtSeconds;
  return {
    state: { ...next, isStarting: true, startAtSeconds },
    commands: [{ type: 'startFile', request, track, startAtSeconds }],
  };
}

/** It was heard to its end, or the learner has moved there: nothing more would be heard. */
function standsAtEnd(state: PlayerState, track: CommonAudioFileTrack): boolean {
  const { didJustFinish, currentTime, duration } = readActiveDevice(state);
  if (didJustFinish && state.startAtSeconds === null) return true;
  const end = getTrackDuration(track, duration);
  return end > 0 && (state.startAtSeconds ?? currentTime) >= end - INAUDIBLE_SECONDS;
}

/** All of the list has sounded: who presses play then doesn't ask for its last track alone. */
function isHeardOut(state: PlayerState, { tracks, autoAdvanceEnabled }: Playlist): boolean {
  const track = tracks[state.activeIndex];
  const isLast = state.activeIndex > 0 && state.activeIndex === tracks.length - 1;
  if (!track || !isLast || !autoAdvanceEnabled) return false;
  return track.kind === 'audio' ? standsAtEnd(state, track) : state.speechStatus === 'ended';
}

/** Plays another track in place of what sounds. */
function handOver(state: PlayerState, index: number, playlist: Playlist): PlayerStep {
  const next = start({ ...activate(halt(state), index, playlist), isHandingOver: true }, playlist);
  return { ...next, commands: [{ type: 'pauseFile' }, ...next.commands] };
}

/** After the end of a track comes the next one, if there is one: the list doesn't begin again by itself. */
function goOn(state: PlayerState, playlist: Playlist): PlayerStep | null {
  const next = state.activeIndex + 1;
  return playlist.autoAdvanceEnabled && next < playlist.tracks.length
    ? handOver(state, next, playlist)
    : null;
}

function endTrack(state: PlayerState, playlist: Playlist): PlayerStep {
  return goOn(state, playlist) ?? stay(halt(state));
}

function followDevice(state: PlayerState, device: PlatformAudioPlayerStatus, playlist: Playlist): PlayerStep {
  const next = { ...state, device };
  if (!holdsActive(state)) return stay(next);
  if (device.error) {
    // A device that fails stands at 0: going on needs the place before that.
    return stay({ ...halt(next), startAtSeconds: readPlace(state), errorMessage: device.error });
  }
  // The learner has left: it must not begin when he comes back.
  if (device.isInterrupted && !state.device.isInterrupted && state.isStarting) return stay(halt(next));
  // What ends during a start may be what the learner no longer wants to hear.
  if (device.didJustFinish && !state.device.didJustFinish && !state.isStarting) {
    return endTrack(next, playlist);
  }
  return stay({ ...next, isHandingOver: state.isHandingOver && !device.playing && !device.isInterrupted });
}

function standAt(state: PlayerState, currentTime: number): PlayerState {
  return state.device.isLoaded ? { ...state, device: { ...state.device, currentTime } } : state;
}

const holdsActive = (state: PlayerState) =>
  state.activeIdentity !== '' && state.heldIdentity === state.activeIdentity;

/** What the device says of the active track. */
const readActiveDevice = (state: PlayerState) => (holdsActive(state) ? state.device : WITHOUT_SOURCE);

const readPlace = (state: PlayerState) =>
  state.startAtSeconds ?? (readActiveDevice(state).currentTime || null);

/** What screens show of a player. */
export function describePlayer(state: PlayerState, track: CommonAudioTrack | null) {
  const { isStarting, isHandingOver, speechStatus, errorMessage } = state;
  const device = readActiveDevice(state);
  const isFile = track?.kind === 'audio';

  const isLoading = isFile
    ? shouldTreatAudioAsLoading({
        hasActiveAudioTrack: true,
        isBuffering: device.isBuffering,
        isLoaded: device.isLoaded,
        isPlaybackExpected: device.timeControlStatus !== 'paused',
        isPlaybackRequested: isStarting,
        isContinuingPlayback: isHandingOver,
      })
    : speechStatus === 'loading' && !isHandingOver;
  const isSounding = isFile ? device.playing || (isStarting && device.isLoaded) : speechStatus === 'playing';
  const isPlaying = isHandingOver || isSounding;

  return {
    isLoading,
    isPlaying,
    errorMessage,
    status: ((): CommonAudioPlayerStatus => {
      if (errorMessage !== null) return 'error';
      if (!track) return 'idle';
      if (isLoading) return 'loading';
      if (isPlaying) return 'playing';
      return isFile ? 'paused' : speechStatus;
    })(),
    currentTime: isFile ? (state.startAtSeconds ?? device.currentTime) : 0,
    duration: getTrackDuration(track, device.duration),
  };
}
