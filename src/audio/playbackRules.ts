export const supportedPlaybackRates = [0.75, 1, 1.25, 1.5, 2];

/** The rate after this one; the first after the last, and after a rate that is not offered. */
export function cyclePlaybackRateInOptions(rate: number, options: readonly number[]): number {
  const rates = options.length > 0 ? options : supportedPlaybackRates;
  return rates[rates.indexOf(rate) + 1] ?? rates[0]!;
}

/** Minutes and seconds; an hour is "60:00". */
export function formatPlaybackTime(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds <= 0) return '0:00';
  const whole = Math.floor(seconds);
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
}

/** How far one press of a rewind or fast-forward button goes. */
export const AUDIO_SEEK_STEP_SECONDS = 5;

export function clampSeekTime(seconds: number, duration: number): number {
  const end = Number.isFinite(duration) && duration > 0 ? duration : Infinity;
  return Number.isFinite(seconds) ? Math.min(Math.max(0, seconds), end) : 0;
}

/**
 * Whether a slider still shows where it was tapped, because the player has not got there yet. In percent of the
 * track.
 */
export function shouldKeepSeekPreviewProgress(
  liveProgress: number,
  previewProgress: number,
  tolerance = 0.75,
): boolean {
  if (!Number.isFinite(liveProgress) || !Number.isFinite(previewProgress)) return false;
  const clamp = (progress: number) => Math.min(Math.max(0, progress), 100);
  return Math.abs(clamp(liveProgress) - clamp(previewProgress)) > tolerance;
}

export function shouldTreatAudioAsLoading(player: {
  hasActiveAudioTrack: boolean;
  isBuffering: boolean;
  isLoaded: boolean;
  /** It plays, or will as soon as it can. */
  isPlaybackExpected: boolean;
  /** The learner asked for it, and the player has not confirmed it yet. */
  isPlaybackRequested: boolean;
  /** One track is just handing over to the next. */
  isContinuingPlayback: boolean;
}): boolean {
  if (!player.hasActiveAudioTrack || player.isContinuingPlayback) return false;
  return (
    (player.isBuffering && player.isPlaybackExpected) || (player.isPlaybackRequested && !player.isLoaded)
  );
}

const RELEASED_PLAYER_MESSAGES = [
  'NativeSharedObjectNotFoundException',
  'Cannot use shared object that was already released',
  'Unable to find the native shared object associated with given JavaScript object',
];

/** Whether a call failed because the platform has let go of the player: no fault of the track. */
export function isNativeSharedObjectNotFoundError(failure: unknown): boolean {
  const text = failure instanceof Error ? `${failure.name}: ${failure.message}` : String(failure);
  return RELEASED_PLAYER_MESSAGES.some((message) => text.includes(message));
}
