import { ON_DEMAND_TTS_MAX_POLL_DURATION_MS, ON_DEMAND_TTS_POLL_INTERVAL_MS } from '@/contracts';
import type { OnDemandTtsDescriptor } from '@/contracts';
import { runWithDeadline, waitFor } from '@/platform/network/abort';
import { createPlatformAudioPlayer } from '@/platform/sound/audioPlayer';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';
import { store } from '@/session/sessionStore';
import {
  createServerTtsAuthRequiredError,
  ServerTtsPlaybackError,
  showServerTtsAuthRequiredAlert,
} from './serverTtsErrors';
import { getTtsAsset, resolveTtsAsset } from './ttsAssetsApi';
import { reportUnplayableFile } from './unplayableFiles';

/** A request that gets past the sign-in alert ends with one call of `onDone`, `onStopped` or `onError`. */
export type ServerTtsPlaybackOptions = {
  /** The content to speak; needed unless `preparedUri` is given. */
  descriptor?: OnDemandTtsDescriptor;
  /** Audio that the page has prepared, or how to wait for it. The server is not asked, so guests may hear it too. */
  preparedUri?: string | ((signal: AbortSignal) => Promise<string>);
  rate?: number;
  /** Stops the request or its playback. */
  signal?: AbortSignal;
  /** It sounds. Called again whenever the player reports so. */
  onStart?: () => void;
  /** It was played to its end. */
  onDone?: () => void;
  /** It was cancelled or stopped, or other speech took its place. Called at once, also while still loading. */
  onStopped?: () => void;
  onError?: (failure: Error) => void;
};

/** Stops the one speech of the process, whether it sounds or is still on its way. */
let stopCurrent: (() => void) | null = null;

type SpeechListener = (signal: AbortSignal | undefined) => void;
const listeners = new Set<SpeechListener>();

/**
 * Tells a player when something is about to be spoken, which may be what it asked for itself: the signal is the one
 * that came with the request. Returns the end of it.
 */
export function subscribeServerTts(onSpeech: SpeechListener): () => void {
  listeners.add(onSpeech);
  return () => void listeners.delete(onSpeech);
}

/**
 * Speaks learning content, in place of whatever was spoken before. Completes once it is told to play, or quietly
 * when it was stopped before; fails with what `onError` was told. The text is the caller's own: the server
 * speaks only what the descriptor names.
 */
export async function playServerTtsText(
  _text: string,
  options: ServerTtsPlaybackOptions = {},
): Promise<void> {
  stopCurrent?.(); // Also when this request is refused.
  listeners.forEach((onSpeech) => onSpeech(options.signal));

  const { descriptor, preparedUri, onError } = options;
  const { accessToken } = store.getState().auth;
  const fail = (failure: Error) => {
    onError?.(failure);
    throw failure;
  };
  let findUri: (signal: AbortSignal) => string | Promise<string>;
  if (preparedUri) {
    findUri = typeof preparedUri === 'string' ? () => preparedUri : preparedUri;
  } else if (!accessToken) {
    showServerTtsAuthRequiredAlert();
    return fail(createServerTtsAuthRequiredError());
  } else if (!descriptor) {
    return fail(new ServerTtsPlaybackError('tts-untrusted-content'));
  } else {
    findUri = (signal) => resolvePlaybackUrl(accessToken, descriptor, signal);
  }

  const playback = beginPlayback(options);
  try {
    const uri = await findUri(playback.signal);
    if (!playback.signal.aborted) await configurePlatformAudioForPlaybackAsync();
    if (!playback.signal.aborted) playback.play(uri);
  } catch (failure) {
    if (playback.end()) fail(failure instanceof Error ? failure : new Error('语音播放失败。'));
  }
}

export async function stopServerTtsAsync(): Promise<void> {
  stopCurrent?.();
}

function beginPlayback({ rate = 1, signal, onStart, onDone, onStopped, onError }: ServerTtsPlaybackOptions) {
  const lifetime = new AbortController();
  let player: PlatformAudioPlayer | undefined;

  /** Lets go of everything. False when that has happened before: then nothing more is reported. */
  const end = () => {
    if (lifetime.signal.aborted) return false;
    if (stopCurrent === stop) stopCurrent = null;
    signal?.removeEventListener('abort', stop);
    player?.release();
    lifetime.abort();
    return true;
  };
  const stop = () => {
    if (end()) onStopped?.();
  };

  stopCurrent = stop;
  signal?.addEventListener('abort', stop);
  if (signal?.aborted) stop();

  return {
    /** Fires when the playback ends, for whatever reason. */
    signal: lifetime.signal,
    end,
    play: (uri: string) => {
      player = createPlatformAudioPlayer(uri, { updateInterval: 100 });
      player.setPlaybackRate(rate);
      player.addListener('playbackStatusUpdate', ({ playing, isInterrupted, didJustFinish, error }) => {
        if (error) reportUnplayableFile(uri);
        if (error && end()) onError?.(new Error(error));
        else if (didJustFinish && end()) onDone?.();
        else if (isInterrupted) stop();
        else if (playing) onStart?.();
      });
      player.play();
    },
  };
}

/** Waits until the server has made the speech. */
function resolvePlaybackUrl(
  accessToken: string,
  descriptor: OnDemandTtsDescriptor,
  signal: AbortSignal,
): Promise<string> {
  const deadline = {
    timeoutMs: ON_DEMAND_TTS_MAX_POLL_DURATION_MS,
    signal,
    createFailure: () => new ServerTtsPlaybackError('tts-poll-timeout'),
  };
  return runWithDeadline(deadline, async (requestSignal) => {
    let asset = await resolveTtsAsset(accessToken, descriptor, requestSignal);
    while (asset.status === 'pending' || asset.status === 'processing') {
      await waitFor(asset.retryAfterMs || ON_DEMAND_TTS_POLL_INTERVAL_MS, requestSignal);
      asset = await getTtsAsset(accessToken, asset.assetId, requestSignal);
    }
    if (asset.status === 'completed' && asset.playbackUrl) return asset.playbackUrl;
    throw new Error(asset.error?.message || '语音生成失败，请重试。');
  });
}
