import { setAudioModeAsync, setIsAudioActiveAsync, type AudioMode } from 'expo-audio';
import { AppState } from 'react-native';
import { getOperatingSystem } from '../operatingSystem';

const MODE: Partial<AudioMode> = {
  playsInSilentMode: true,
  // The learner's own music rests meanwhile, and isn't recorded.
  interruptionMode: 'doNotMix',
  // Every player pauses itself when the application leaves the foreground. What expo-audio pauses it also starts
  // again, wanted or not.
  shouldPlayInBackground: true,
};

export const configurePlatformAudioForPlaybackAsync = () =>
  setAudioModeAsync({ ...MODE, allowsRecording: false });

export const configurePlatformAudioForRecordingAsync = () =>
  setAudioModeAsync({ ...MODE, allowsRecording: true });

/** Gives the phone's sound back to whatever played before, once the learner has left the application. */
async function endSession(): Promise<void> {
  await setIsAudioActiveAsync(false);
  // Android would play nothing from then on; an iPhone begins anew with the next sound.
  if (getOperatingSystem() === 'android') await setIsAudioActiveAsync(true);
}
AppState.addEventListener('change', (state) => {
  if (state === 'background') endSession().catch(() => {}); // An iPhone may still be busy with it.
});
