import { setAudioModeAsync } from 'expo-audio';

export const configurePlatformAudioForPlaybackAsync = () =>
  setAudioModeAsync({ allowsRecording: false, playsInSilentMode: true });

export const configurePlatformAudioForRecordingAsync = () =>
  setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true });
