import type { AudioStatus } from 'expo-audio';

type Listener = (status: Partial<AudioStatus>) => void;

/** A phone's player, in place of expo-audio's. The test says what becomes of its source. */
export class DevicePlayer {
  uri = '';
  rate = 1;
  position = 0;
  isLoaded = false;
  isTold = false;
  isReleased = false;
  private readonly listeners = new Set<Listener>();

  /** The source begins to sound. */
  sound = () => this.tell({ playing: true });
  finish = () => this.tell({ playing: false, didJustFinish: true });
  break = () => this.tell({ isLoaded: false, playing: false, error: 'Source error' });

  tell(status: Partial<AudioStatus>) {
    this.isLoaded = status.isLoaded ?? true;
    const update = { isLoaded: true, playing: false, currentTime: this.position, duration: 3, ...status };
    for (const listener of this.listeners) listener(update);
  }

  addListener = (_event: string, listener: Listener) => this.listeners.add(listener);
  replace = (source: string | { uri: string }) => {
    this.uri = typeof source === 'string' ? source : source.uri;
    this.isLoaded = false;
  };
  play = () => void (this.isTold = true);
  pause = () => void (this.isTold = false);
  seekTo = async (seconds: number) => void (this.position = seconds);
  setPlaybackRate = (rate: number) => void (this.rate = rate);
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

export const RecordingPresets = { LOW_QUALITY: {}, HIGH_QUALITY: {} };
