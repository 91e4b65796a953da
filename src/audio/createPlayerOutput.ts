import { failOnAbort, runWithDeadline } from '@/platform/network/abort';
import type { PlatformAudioPlayer, PlatformAudioSource } from '@/platform/sound/audioPlayer.types';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';
import { resolvePlatformAudioSourceForPlaybackAsync } from '@/platform/sound/remoteAudioCache';
import { readLearnerMessage } from '@/session/requestErrors';
import type { PlayerCommand, PlayerEvent, PlayerState, StartCommand } from './commonAudioPlayerState';
import type { CommonAudioFileTrack } from './commonAudioTracks';
import { hideSpeechProviderDetails } from './hideSpeechProviderDetails';
import { clampSeekTime, isNativeSharedObjectNotFoundError } from './playbackRules';
import { playServerTtsText, stopServerTtsAsync } from './playServerTtsText';
import { reportUnplayableFile } from './unplayableFiles';

const STARTUP_DEADLINE = { timeoutMs: 15_000, createFailure: () => new Error('音频加载超时，请重试。') };

type PlayerOutputOptions = {
  read: () => PlayerState;
  subscribe: (listener: () => void) => () => void;
  /** Tells the player what has come of its commands. */
  send: (event: PlayerEvent) => Promise<boolean>;
};

/** What a player sounds with: the device for its recordings, and the speaking voice. */
export function createPlayerOutput(
  device: PlatformAudioPlayer,
  { read, subscribe, send }: PlayerOutputOptions,
) {
  let speech = new AbortController();
  let heldUri = '';

  const startFile = async (command: StartCommand & { type: 'startFile' }) => {
    void stopServerTtsAsync(); // Also a word that another view speaks.
    const { request, startAtSeconds } = command;
    try {
      const isStarted = await runWithDeadline(STARTUP_DEADLINE, (signal) =>
        failOnAbort(takeToItsStart(command), signal),
      );
      if (!isStarted) return;
      void send({ type: 'started', request, startedAtSeconds: startAtSeconds });
      return 'started';
    } catch (failure) {
      void send({ type: 'failed', request, message: readLearnerMessage(failure) ?? '音频播放失败' });
    }
  };

  /** Answers false as soon as something else is wanted, and leaves the device to that. */
  const takeToItsStart = async ({ request, track, startAtSeconds }: StartCommand & { type: 'startFile' }) => {
    const isCurrent = () => read().request === request;
    const { heldIdentity, activeIdentity } = read();
    // By its identity: the same recording may meanwhile have another address.
    const isHeld = heldIdentity === activeIdentity && device.currentStatus.isLoaded;

    await configurePlatformAudioForPlaybackAsync();
    if (!isCurrent()) return false;
    if (!isHeld) {
      const source = await findSource(track);
      if (!isCurrent()) return false;
      load(request, source);
    }

    device.setPlaybackRate(read().rate);
    if (startAtSeconds !== null) {
      await device.seekTo(clampSeekTime(startAtSeconds, device.currentStatus.duration));
    }
    if (!isCurrent()) return false;

    device.play();
    // The device remembers what it was told: only the answer waits for the source.
    if (!isHeld) await untilLoaded(isCurrent);
    return isCurrent();
  };

  const load = (request: number, source: PlatformAudioSource) => {
    device.replace(source);
    heldUri = typeof source === 'string' ? source : source.uri;
    void send({ type: 'sourceReplaced', request });
  };

  const untilLoaded = (isCurrent: () => boolean) =>
    new Promise<void>((resolve, reject) => {
      const check = () => {
        const { isLoaded, error } = device.currentStatus;
        if (isCurrent() && !isLoaded && !error) return;
        unsubscribe();
        if (isCurrent() && error) reject(new Error(error));
        else resolve();
      };
      const unsubscribe = subscribe(check);
      check();
    });

  const startSpeech = async ({ request, track }: StartCommand & { type: 'startSpeech' }) => {
    speech = new AbortController();
    await playServerTtsText(track.text, {
      descriptor: track.descriptor,
      rate: read().rate,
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
    return read().request === request && 'started';
  };

  return {
    /** Completes with 'started' when that was a start, and it has succeeded. */
    carryOut: (command: PlayerCommand): unknown => {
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
    },
    /** Returns the end of it. */
    followDevice: () => {
      const reports = device.addListener('playbackStatusUpdate', (status) => {
        if (status.error) reportUnplayableFile(heldUri);
        void send({ type: 'deviceReported', status }).catch(() => {});
      });
      return () => reports.remove();
    },
    isOwnSpeech: (signal?: AbortSignal) => signal === speech.signal,
  };
}

const findSource = ({ sourceUri, requestHeaders, downloadFirst, title }: CommonAudioFileTrack) =>
  resolvePlatformAudioSourceForPlaybackAsync({
    uri: sourceUri,
    headers: requestHeaders,
    downloadFirst,
    name: title,
  });

/** A screen may still pause its player when that has closed with it. */
async function unlessReleased(action: () => void | Promise<void>): Promise<void> {
  try {
    await action();
  } catch (failure) {
    if (!isNativeSharedObjectNotFoundError(failure)) throw failure;
  }
}
