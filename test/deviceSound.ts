import type { AudioStatus } from 'expo-audio';

type Listener = (status: Partial<AudioStatus>) => void;

/** Whose players the tests meet: each system has its own ways. */
export const phone: { system: 'android' | 'ios' } = { system: 'android' };

/**
 * A phone's player, in place of expo-audio's, with the habits of its Kotlin and Swift. The test says what becomes
 * of the source. What the player says of the application's own calls, it says with the next such event.
 */
export class DevicePlayer {
  uri = '';
  /** The speed that the application has set, and the one at which it sounds. */
  rate = 1;
  soundingRate = 1;
  position = 0;
  /** It sounds as soon as it can. */
  isTold = false;
  isReleased = false;
  /** Other applications are silent, and a call silences this one. */
  holdsPhonesSound = false;
  /** Keeps reports on their way until `deliver`. */
  isSlow = false;
  private state: 'loading' | 'ready' | 'stalled' | 'ended' = 'loading';
  /** Android says of a player that waits for its source what it did before. */
  private didSound = false;
  private reports: Partial<AudioStatus>[] = [];
  private readonly isIphone = phone.system === 'ios';
  private readonly listeners = new Set<Listener>();

  /** The source can be played, and sounds if the player was told to play. */
  sound = (position = this.position) => this.become('ready', { position });
  /** Nothing more arrives for now. */
  stall = () => this.become('stalled');
  finish = () => {
    // Android's player goes on as soon as it is moved from its end.
    if (this.isIphone) this.isTold = false;
    this.become('ended', { position: 3 }, { playing: false, didJustFinish: true });
  };
  break = () => this.become('loading', {}, { playing: false, error: 'Source error' });
  /** A call, say, or headphones that are disconnected. */
  interrupt = () => this.become(this.state, { isTold: false });
  resumeByItself = () =>
    this.become(this.state, { isTold: true, soundingRate: this.isIphone ? 1 : this.rate });

  deliver = () => {
    for (const report of this.reports.splice(0)) for (const listener of this.listeners) listener(report);
  };

  private become(
    state: typeof this.state,
    change: Partial<DevicePlayer> = {},
    news: Partial<AudioStatus> = {},
  ) {
    Object.assign(this, change, { state });
    // Android gives it back as soon as nothing is heard.
    if (!this.isIphone && state !== 'ready') this.holdsPhonesSound = false;
    if (state === 'ready' || state === 'ended') this.didSound = state === 'ready' && this.isTold;
    this.reports.push({ ...this.currentStatus, ...news });
    if (!this.isSlow) this.deliver();
  }

  get currentStatus(): Partial<AudioStatus> {
    const isWaiting = this.state === 'loading' || this.state === 'stalled';
    const isSounding = this.state === 'ready' && this.isTold;
    return {
      isLoaded: this.isIphone ? this.state !== 'loading' : !isWaiting,
      isBuffering: isWaiting && (this.isTold || !this.isIphone),
      playing: isWaiting && !this.isIphone ? this.didSound : isSounding,
      playbackRate: isSounding ? this.soundingRate : this.rate,
      currentTime: this.position,
      duration: this.state === 'loading' ? 0 : 3,
      didJustFinish: false,
      error: null,
    };
  }

  addListener = (_event: string, listener: Listener) => this.listeners.add(listener);
  replace = (source: string | { uri: string }) => {
    this.uri = typeof source === 'string' ? source : source.uri;
    this.state = 'loading';
    this.position = 0;
  };
  play = () => {
    this.holdsPhonesSound = true;
    this.soundingRate = this.rate;
    // An iPhone's player that stands at its end stays there.
    this.isTold = !(this.isIphone && this.state === 'ended');
  };
  pause = () => {
    this.isTold = false;
    if (this.state === 'ready') this.didSound = false;
  };
  seekTo = async (seconds: number) => {
    // An iPhone's player takes its time, and ends the application when it has nothing to move in.
    if (this.isIphone) await Promise.resolve();
    if (this.isIphone && this.state === 'loading') throw new Error('AVPlayer cannot service a seek request');
    this.state = 'ready';
    this.position = seconds;
  };
  setPlaybackRate = (rate: number) => {
    this.rate = rate;
    this.soundingRate = rate;
  };
  remove = () => {};
  release = () => void (this.isReleased = true);
}

/** All players since the test emptied the list, oldest first. */
export const devicePlayers: DevicePlayer[] = [];

export function createAudioPlayer(): DevicePlayer {
  const player = new DevicePlayer();
  devicePlayers.push(player);
  return player;
}

export const setAudioModeAsync = jest.fn(async () => {});
export const setIsAudioActiveAsync = jest.fn(async () => {});

export const RecordingPresets = { LOW_QUALITY: {}, HIGH_QUALITY: {} };
