import { deleteFile } from '@/platform/files/fileStore';
import {
  requestPlatformRecordingPermissionsAsync,
  type PlatformAudioRecorder,
} from '@/platform/sound/audioRecorder';
import {
  configurePlatformAudioForPlaybackAsync,
  configurePlatformAudioForRecordingAsync,
} from '@/platform/sound/audioSession';
import { createAudioRecordingLifecycleCoordinator } from './audioRecordingLifecycle';
import { VOICE_FILE_RECORDING_OPTIONS } from './voiceRecordingFile';

/** Some devices say that they record, and don't. */
const VERIFY_DELAY_MS = 60;
const NOT_RECORDING = 'RECORDER_NOT_RECORDING';
const CALLED_OFF = new Error('RECORDING_CALLED_OFF');
/** What devices say of a recorder that was left in the wrong state: a second attempt helps. */
const WORTH_A_RETRY = [
  'AudioRecorderAlreadyPreparedException',
  'already prepared',
  'Recording not allowed',
  'RecordingDisabled',
  'without initializing',
  'not prepared',
  NOT_RECORDING,
].map((text) => text.toLowerCase());

export class MicrophonePermissionError extends Error {
  constructor() {
    super('MICROPHONE_PERMISSION_DENIED');
  }
}

export type VoiceRecorder = ReturnType<typeof createVoiceRecorder>;

/**
 * A microphone that is held while the learner speaks: never open while something plays, nor after it was given up.
 * Whoever plays sound beside it shares its `lifecycle`.
 */
export function createVoiceRecorder(
  recorder: PlatformAudioRecorder,
  lifecycle = createAudioRecordingLifecycleCoordinator(),
) {
  let isGranted = false;
  let isOpen = false;

  const askPermission = async () => {
    isGranted ||= (await requestPlatformRecordingPermissionsAsync()).granted;
  };
  const close = async () => {
    if (!isOpen) return;
    isOpen = false;
    await recorder.stop();
  };
  const prepareDevice = async () => {
    await close().catch(() => {});
    await configurePlatformAudioForPlaybackAsync().catch(() => {});
    await configurePlatformAudioForRecordingAsync();
  };
  const record = async (isWanted: () => boolean) => {
    if (!isWanted()) return;
    isOpen = true;
    await recorder.prepareToRecordAsync(VOICE_FILE_RECORDING_OPTIONS);
    if (!isWanted()) return;
    recorder.record();
    await new Promise((resolve) => setTimeout(resolve, VERIFY_DELAY_MS));
    if (isWanted() && !recorder.getStatus().isRecording) throw new Error(NOT_RECORDING);
  };
  /** A new press prepares the device itself. What was said before the device knew better is nobody's. */
  const giveUp = () =>
    lifecycle.runPlayback(
      () => true,
      async () => {
        const hasFile = isOpen;
        await close().catch(() => {});
        if (hasFile && recorder.uri) await deleteFile(recorder.uri).catch(() => {});
        await configurePlatformAudioForPlaybackAsync();
      },
    );

  return {
    /** So that the question doesn't come up while the learner already speaks. */
    askPermissionEarly: () => lifecycle.runPrewarm(askPermission).catch(() => {}),

    /** Answers whether it records: not if that isn't wanted any more once it could begin. Fails when the device refuses. */
    start: async (silence: () => Promise<unknown>, isWanted: () => boolean): Promise<boolean> => {
      try {
        await lifecycle.startRecording({
          stopPlayback: async () => {
            await silence();
            await askPermission();
            if (!isGranted) throw new MicrophonePermissionError();
          },
          configureRecording: prepareDevice,
          startRecorder: async () => {
            await record(isWanted).catch(async (failure: unknown) => {
              if (!isWorthRetry(failure)) throw failure;
              await prepareDevice();
              await record(isWanted);
            });
            if (!isWanted()) throw CALLED_OFF;
          },
        });
        return true;
      } catch (failure) {
        await giveUp();
        if (failure === CALLED_OFF) return false;
        throw failure;
      }
    },

    /** Gives what was recorded. */
    finish: async () => {
      const { durationMillis } = recorder.getStatus();
      await lifecycle.finishRecording({
        stopRecorder: close,
        configurePlayback: configurePlatformAudioForPlaybackAsync,
      });
      return { uri: recorder.uri, durationMs: durationMillis };
    },
  };
}

function isWorthRetry(failure: unknown): boolean {
  const text = (
    failure instanceof Error ? `${failure.name} ${failure.message}` : String(failure)
  ).toLowerCase();
  return WORTH_A_RETRY.some((part) => text.includes(part));
}
