import { useAudioRecorder, type AudioRecorder } from 'expo-audio';
import { useEffect, useState } from 'react';
import type { PlatformAudioRecorder, UsePlatformAudioRecorder } from './audioRecorder.types';

export const usePlatformAudioRecorder: UsePlatformAudioRecorder = (options) => {
  const recorder = useAudioRecorder(options);
  const [guarded] = useState(() => guardMicrophone(recorder));
  useEffect(() => () => void guarded.stop().catch(() => {}), [guarded]);
  return guarded;
};

/**
 * In a browser, expo-audio's recorder takes the microphone when it is prepared and lets go of it only at the
 * end of a recording; stopped before one, it never answers. So a prepared recorder records a moment first.
 */
function guardMicrophone(recorder: AudioRecorder): PlatformAudioRecorder {
  const stop = async () => {
    if (!recorder.getStatus().isRecording) recorder.record();
    await recorder.stop();
  };
  return {
    get uri() {
      return recorder.uri;
    },
    getStatus: () => recorder.getStatus(),
    prepareToRecordAsync: async () => {
      if (recorder.getStatus().canRecord) await stop();
      await recorder.prepareToRecordAsync();
    },
    record: () => recorder.record(),
    stop,
  };
}
