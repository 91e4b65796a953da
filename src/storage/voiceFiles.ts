import { deleteFile, getCacheDirectory, getDocumentDirectory } from '@/platform/files/fileStore';

/** Where expo-audio's recorder writes, on Android and on an iPhone. It deletes nothing. */
const RECORDER_FOLDERS = ['Audio', 'ExpoAudio'];

/**
 * Deletes what has been recorded and was neither kept nor deleted, since its page closed or the application ended.
 * Nobody may be recording.
 */
export async function deleteVoiceFiles(): Promise<void> {
  const places = [getDocumentDirectory(), getCacheDirectory()].filter(Boolean);
  await Promise.all(
    places.flatMap((place) => RECORDER_FOLDERS.map((folder) => deleteFile(`${place}${folder}`))),
  );
}
