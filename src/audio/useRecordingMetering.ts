import { usePlatformAudioRecorderState, type PlatformAudioRecorder } from '@/platform/sound/audioRecorder';

const SILENCE_DB = -55;
const LOUD_VOICE_DB = -12;

/** How loud the voice is, from 0 to 1; null while nobody measures. */
export function normalizeAudioRecordingVoiceLevel(decibels?: number | null): number | null {
  if (typeof decibels !== 'number' || Number.isNaN(decibels)) return null;
  return Math.min(Math.max(0, (decibels - SILENCE_DB) / (LOUD_VOICE_DB - SILENCE_DB)), 1);
}

export function useRecordingMetering(recorder: PlatformAudioRecorder, intervalMs = 100) {
  const recorderState = usePlatformAudioRecorderState(recorder, intervalMs);
  return { recorderState, voiceLevel: normalizeAudioRecordingVoiceLevel(recorderState.metering) };
}
