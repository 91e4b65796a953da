/*
 * Passes the options to expo-audio's hook and returns its recorder unwrapped.
 */
import { useAudioRecorder } from 'expo-audio';
import type { UsePlatformAudioRecorder } from './audioRecorder.types';

export const usePlatformAudioRecorder: UsePlatformAudioRecorder = (options) => useAudioRecorder(options);
