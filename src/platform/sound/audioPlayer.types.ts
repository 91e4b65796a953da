export type PlatformAudioSource =
  | string
  | {
      uri: string;
      /** Sent with the request for the audio. */
      headers?: Record<string, string>;
      name?: string;
      /** Fetch the whole file before playing: see `resolvePlatformAudioSourceForPlaybackAsync`. */
      downloadFirst?: boolean;
    };

export type PlatformAudioPlayerStatus = {
  /** The source is ready to play. False at once when the source is replaced. */
  isLoaded: boolean;
  playing: boolean;
  isBuffering: boolean;
  /**
   * Silenced by something else than the learner here: disconnected headphones, another application, a call, or the
   * learner leaving this one. False again once it sounds.
   */
  isInterrupted: boolean;
  /** True from the end of the source until it is played, moved within or replaced. */
  didJustFinish: boolean;
  /** In seconds, like `duration`, which is 0 while it is unknown. */
  currentTime: number;
  duration: number;
  /** What the learner may read, when the source can't be loaded or played. */
  error: string | null;
  timeControlStatus: 'paused' | 'playing' | 'waitingToPlayAtSpecifiedRate';
};

export type PlatformAudioPlayer = {
  /** The same record until something changes. */
  readonly currentStatus: PlatformAudioPlayerStatus;
  /** After the end it plays from the beginning; after a failure it loads the source again. */
  play: () => void;
  pause: () => void;
  /** Loads another source, or none, and waits for `play`. The rate stays. */
  replace: (source: PlatformAudioSource | null) => void;
  setPlaybackRate: (rate: number) => void;
  /** Completes when the player stands there. */
  seekTo: (seconds: number) => Promise<void>;
  /** The end of a source and a failure are each reported once. */
  addListener: (
    event: 'playbackStatusUpdate',
    listener: (status: PlatformAudioPlayerStatus) => void,
  ) => { remove: () => void };
  /** Ends the player: whatever is asked of it afterwards fails. */
  release: () => void;
};

export type PlatformAudioPlayerOptions = {
  /** How often the position is reported while playing, in milliseconds. */
  updateInterval?: number;
};

export type CreatePlatformAudioPlayer = (
  source?: PlatformAudioSource | null,
  options?: PlatformAudioPlayerOptions,
) => PlatformAudioPlayer;
