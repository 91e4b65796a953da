import type { CreatePlatformAudioPlayer, PlatformAudioSource } from './audioPlayer.types';
import { createAudioPlayerStatus } from './audioPlayerStatus';
import { createViewUri } from '../files/fileStore';
import { assertPrivacyNetworkAllowed, privacyNetworkFetch } from '../network/privacyNetwork';

const REPORTED_EVENTS = [
  'loadeddata',
  'durationchange',
  'play',
  'playing',
  'waiting',
  'seeked',
  'pause',
  'ended',
];

/**
 * Plays with the browser's own element. expo-audio's player for browsers sends no request headers, can't open
 * the application's files, and leaves every source that fails as an unhandled rejection.
 */
export const createPlatformAudioPlayer: CreatePlatformAudioPlayer = (
  initialSource = null,
  { updateInterval = 500 } = {},
) => {
  const media = new Audio();
  const status = createAudioPlayerStatus(() => {
    shouldPlay = false;
    media.pause(); // It would go on by itself.
    status.reportFailure();
  });
  let source: PlatformAudioSource | null = null;
  let loading = new AbortController();
  /** Once it is, it stays so: the element takes it back on its way to a place that hasn't arrived yet. */
  let isLoaded = false;
  let shouldPlay = false;
  let ticker: ReturnType<typeof setInterval> | undefined;
  let isReleased = false;

  const report = () => {
    isLoaded ||= media.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA;
    status.report(describeElement(media, { isLoaded, shouldPlay }));
    if (isRunning(media)) return;
    clearInterval(ticker);
    ticker = undefined;
  };
  for (const event of REPORTED_EVENTS) media.addEventListener(event, report);
  media.addEventListener('play', () => (ticker ??= setInterval(report, updateInterval)));
  media.addEventListener('error', () => media.error && status.reportFailure());

  const assertOpen = () => {
    // In the words of a phone's player, by which callers know it.
    if (isReleased) throw new Error('Cannot use shared object that was already released');
  };

  const unload = () => {
    loading.abort();
    loading = new AbortController();
    isLoaded = false;
    shouldPlay = false;
    media.pause();
    media.removeAttribute('src');
    media.load();
    media.currentTime = 0; // Without a source it keeps the place at which the next one begins.
  };

  const replace = (next: PlatformAudioSource | null) => {
    assertOpen();
    unload();
    source = next;
    status.startOver();
    if (next !== null) void load(next, loading.signal);
  };

  const load = async (next: PlatformAudioSource, signal: AbortSignal) => {
    try {
      const address = await openAddress(next, signal);
      if (signal.aborted) return;
      media.src = address;
      if (shouldPlay) start();
    } catch {
      if (!signal.aborted) status.reportFailure();
    }
  };

  const start = () => {
    media.play().catch((refusal: unknown) => {
      // A source that fails reports itself, and a pause ends a start on purpose.
      const isBlocked = refusal instanceof DOMException && refusal.name === 'NotAllowedError';
      if (isBlocked) status.reportFailure('浏览器阻止了自动播放，请再点一次播放。');
    });
  };

  if (initialSource !== null) replace(initialSource);

  return {
    get currentStatus() {
      return status.read();
    },
    addListener: status.addListener,
    replace,
    play: () => {
      assertOpen();
      if (status.read().error) replace(source);
      status.leaveStop();
      shouldPlay = true;
      if (media.src) start();
    },
    pause: () => {
      assertOpen();
      shouldPlay = false;
      media.pause();
    },
    setPlaybackRate: (rate) => {
      assertOpen();
      media.defaultPlaybackRate = rate; // Another source begins with this one.
      media.playbackRate = rate;
    },
    seekTo: async (seconds) => {
      assertOpen();
      const { didJustFinish, isInterrupted } = status.read();
      // Who moves a player that has ended, or was silenced, hasn't pressed play yet: it isn't silenced anew.
      if (didJustFinish || isInterrupted) shouldPlay = false;
      status.leaveStop();
      media.currentTime = seconds;
      // Before anything is loaded the element only remembers the place.
      if (media.seeking) await waitForEvent(media, ['seeked', 'emptied', 'error']);
    },
    release: () => {
      unload();
      clearInterval(ticker);
      status.close();
      isReleased = true;
    },
  };
};

const isRunning = (media: HTMLMediaElement) => !media.paused && !media.ended;

/** Events come late: what counts is how the element stands now. */
function describeElement(
  media: HTMLMediaElement,
  { isLoaded, shouldPlay }: { isLoaded: boolean; shouldPlay: boolean },
) {
  const canRun = media.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA;
  return {
    isLoaded,
    playing: isRunning(media) && canRun,
    isBuffering: isRunning(media) && !canRun,
    // Until it is loaded, the element is paused whatever is wanted.
    isInterrupted: isLoaded && shouldPlay && media.paused && !media.ended,
    didJustFinish: media.ended,
    currentTime: media.currentTime,
    duration: Number.isFinite(media.duration) ? media.duration : 0,
    timeControlStatus: !isRunning(media) ? 'paused' : canRun ? 'playing' : 'waitingToPlayAtSpecifiedRate',
  } as const;
}

/** An address that the element can load. One made here is released when the signal aborts. */
async function openAddress(source: PlatformAudioSource, signal: AbortSignal): Promise<string> {
  const { uri, headers = {} } = typeof source === 'string' ? { uri: source } : source;
  const isRemote = /^https?:/i.test(uri);
  if (isRemote) assertPrivacyNetworkAllowed();
  const needsFetch = isRemote && Object.keys(headers).length > 0;

  const address = needsFetch ? await fetchAddress(uri, headers, signal) : await createViewUri(uri);
  const release = () => URL.revokeObjectURL(address);
  if (address !== uri) signal.addEventListener('abort', release);
  if (address !== uri && signal.aborted) release();
  return address;
}

async function fetchAddress(
  uri: string,
  headers: Record<string, string>,
  signal: AbortSignal,
): Promise<string> {
  const response = await privacyNetworkFetch(uri, { headers, signal });
  if (!response.ok) throw new Error(`The audio was answered ${response.status}`);
  return URL.createObjectURL(await response.blob());
}

function waitForEvent(target: EventTarget, names: string[]): Promise<void> {
  const over = new AbortController();
  return new Promise((resolve) => {
    for (const name of names) {
      target.addEventListener(name, () => (over.abort(), resolve()), { signal: over.signal });
    }
  });
}
