/*
 * Gives views one place to import recording from: expo-audio's presets and permission request
 * under platform names, the recorder hook, and a hook that turns a recorder's status into React
 * state by asking for it at a fixed interval.
 */
import type { RecorderState } from 'expo-audio';
import { useEffect, useState } from 'react';
import type { PlatformAudioRecorder } from './audioRecorder.types';
import { hasSameFields } from '../hasSameFields';

export type { PlatformAudioRecorder } from './audioRecorder.types';
export { usePlatformAudioRecorder } from './usePlatformAudioRecorder';
export {
  AudioQuality as PlatformAudioQuality,
  IOSOutputFormat as PlatformIOSOutputFormat,
  RecordingPresets as PlatformRecordingPresets,
  requestRecordingPermissionsAsync as requestPlatformRecordingPermissionsAsync,
} from 'expo-audio';

export function usePlatformAudioRecorderState(
  recorder: PlatformAudioRecorder,
  intervalMs: number,
): RecorderState {
  const [state, setState] = useState(() => recorder.getStatus());
  useEffect(() => {
    const sampling = setInterval(() => {
      const sample = recorder.getStatus();
      // Keeping the last object when no field differs lets React skip the render.
      setState((last) => (hasSameFields(sample, last) ? last : sample));
    }, intervalMs);
    return () => clearInterval(sampling);
  }, [recorder, intervalMs]);
  return state;
}
