import type { AudioRecordingLifecycleCoordinator } from '@/audio/audioRecordingLifecycle';
import { VOICE_FILE_RECORDING_OPTIONS } from '@/audio/voiceRecordingFile';
import {
  requestPlatformRecordingPermissionsAsync,
  type PlatformAudioRecorder,
} from '@/platform/sound/audioRecorder';
import {
  configurePlatformAudioForPlaybackAsync,
  configurePlatformAudioForRecordingAsync,
} from '@/platform/sound/audioSession';

/** Some devices say that they record, and don't. */
const VERIFY_DELAY_MS = 60;
const NOT_RECORDING = 'SCENARIO_DIALOGUE_RECORDER_NOT_RECORDING';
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

export function shouldRetryScenarioDialogueRecorderStartup(failure: unknown): boolean {
  const text = (
    failure instanceof Error ? `${failure.name} ${failure.message}` : String(failure)
  ).toLowerCase();
  return WORTH_A_RETRY.some((part) => text.includes(part));
}

export class MicrophonePermissionError extends Error {
  constructor() {
    super('SCENARIO_DIALOGUE_MIC_PERMISSION_DENIED');
  }
}

/** The microphone of a conversation: never open while something plays, nor after it was given up. */
export function createTurnRecorder(
  recorder: PlatformAudioRecorder,
  lifecycle: AudioRecordingLifecycleCoordinator,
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

  return {
    /** So that the question doesn't come up while the learner already speaks. */
    askPermissionEarly: () => lifecycle.runPrewarm(askPermission).catch(() => {}),

    /** Fails when the device refuses, or when the recording is no longer wanted once it could begin. */
    start: async (silence: () => Promise<unknown>, isWanted: () => boolean) => {
      try {
        await lifecycle.startRecording({
          stopPlayback: async () => {
            await silence();
            await askPermission();
            if (!isGranted) throw new MicrophonePermissionError();
          },
          configureRecording: prepareDevice,
          startRecorder: async () => {
            try {
              await record(isWanted);
            } catch (failure) {
              if (!shouldRetryScenarioDialogueRecorderStartup(failure)) throw failure;
              await prepareDevice();
              await record(isWanted);
            }
            if (!isWanted()) throw new Error('SCENARIO_DIALOGUE_RECORDING_CALLED_OFF');
          },
        });
      } catch (failure) {
        // A new press prepares the device itself.
        await lifecycle.runPlayback(
          () => true,
          async () => {
            await close().catch(() => {});
            await configurePlatformAudioForPlaybackAsync();
          },
        );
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
