import type { AudioRecorder, RecordingOptions } from 'expo-audio';

export type PlatformAudioRecorder = Pick<
  AudioRecorder,
  'prepareToRecordAsync' | 'record' | 'stop' | 'getStatus' | 'uri'
>;

/** A recorder of the calling view, released when the view closes. */
export type UsePlatformAudioRecorder = (options: RecordingOptions) => PlatformAudioRecorder;
