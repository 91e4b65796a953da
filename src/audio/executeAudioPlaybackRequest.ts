import type { PlatformAudioPlayerStatus, PlatformAudioSource } from '@/platform/sound/audioPlayer.types';
import type { CommonAudioFileTrack } from './commonAudioTracks';

const STARTUP_TIMEOUT_MS = 15_000;
const TIMEOUT_MESSAGE = '音频加载超时，请重试。';

/** The player's operations. One that answers false says that the player can't be used any more. */
export type AudioPlaybackAdapter = {
  configure: () => unknown;
  replace: (source: PlatformAudioSource) => unknown;
  setRate: (rate: number) => unknown;
  seekTo: (seconds: number) => Promise<unknown>;
  play: () => unknown;
};

export type AudioPlaybackRequest = {
  track: CommonAudioFileTrack;
  adapter: AudioPlaybackAdapter;
  /** The address of the track that the player holds. */
  currentSourceUri?: string | null;
  /** The player's status when the request was made. */
  status: Pick<PlatformAudioPlayerStatus, 'didJustFinish' | 'isLoaded'>;
  /** False once something else was wanted: then the request leaves the player alone. */
  isCurrent: () => boolean;
  rate: number;
  startAtSeconds?: number;
  resolveSource: (track: CommonAudioFileTrack) => PlatformAudioSource | Promise<PlatformAudioSource>;
  /** See `waitForFreshLoadedAudioStatus`. */
  waitUntilReady: () => Promise<boolean>;
  startupTimeoutMs?: number;
};

export type AudioPlaybackStartResult = { started: true; sourceUri: string } | { started: false };

/** Thrown by a step that finds the request overtaken or the player gone: nothing to tell the learner. */
const UNWANTED = Symbol('unwanted');

/**
 * Starts a track: loads it unless the player holds it, and plays it from where it is wanted. The player remembers what
 * it was told until its source is there; only the answer waits for that.
 */
export async function executeAudioPlaybackRequest(
  request: AudioPlaybackRequest,
): Promise<AudioPlaybackStartResult> {
  const { startupTimeoutMs = STARTUP_TIMEOUT_MS } = request;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeUp = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error(TIMEOUT_MESSAGE)), startupTimeoutMs);
  });
  try {
    await Promise.race([startTrack(request), timeUp]);
    return { started: true, sourceUri: request.track.sourceUri };
  } catch (failure) {
    if (failure === UNWANTED) return { started: false };
    throw failure;
  } finally {
    clearTimeout(timer);
  }
}

async function startTrack(request: AudioPlaybackRequest): Promise<void> {
  const { track, adapter, status, rate, startAtSeconds } = request;
  /** Ends the request when a step says no, or something else was wanted while it took its time. */
  const goOnAfter = async <Answer>(step: Answer | Promise<Answer>): Promise<Answer> => {
    const answer = await step;
    if (answer === false || !request.isCurrent()) throw UNWANTED;
    return answer;
  };

  await goOnAfter(adapter.configure());
  const mustLoad = request.currentSourceUri !== track.sourceUri || !status.isLoaded;
  if (mustLoad) {
    const source = await goOnAfter(request.resolveSource(track));
    await goOnAfter(adapter.replace(source));
  }
  await goOnAfter(adapter.setRate(rate));
  if (startAtSeconds !== undefined) await goOnAfter(adapter.seekTo(Math.max(0, startAtSeconds)));
  else if (!mustLoad && status.didJustFinish) await goOnAfter(adapter.seekTo(0));
  await goOnAfter(adapter.play());
  if (mustLoad) await goOnAfter(request.waitUntilReady());
}

type ReadinessOptions = {
  isCurrent: () => boolean;
  readStatus: () => Pick<PlatformAudioPlayerStatus, 'isLoaded' | 'error'>;
  /** Tells whenever one of the two may have changed, and returns the end of it. */
  subscribe: (onChange: () => void) => () => void;
};

/** Completes with true once the new source can be played, with false once nobody wants it any more. */
export function waitForFreshLoadedAudioStatus({
  isCurrent,
  readStatus,
  subscribe,
}: ReadinessOptions): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const check = () => {
      const { isLoaded, error } = readStatus();
      if (isCurrent() && !isLoaded && !error) return;
      unsubscribe();
      if (isCurrent() && error) reject(new Error(error));
      else resolve(isCurrent());
    };
    const unsubscribe = subscribe(check);
    check();
  });
}
