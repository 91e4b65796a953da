import { deleteFile, getCacheDirectory, getDocumentDirectory } from '@/platform/files/fileStore';
import { UPLOADS_FOLDER } from '@/platform/files/fileStore.types';

/** Where expo-audio's recorder writes, on Android and on an iPhone. It deletes nothing. */
const RECORDER_FOLDERS = ['Audio', 'ExpoAudio'];
/** Where both systems leave what was taken with the camera, chosen from the gallery and cropped. */
const PICTURE_FOLDERS = ['Camera', 'ImagePicker', 'ImageManipulator'];

/**
 * Deletes what has been recorded, or was to be sent, and was neither kept nor deleted, since its page closed or the
 * application ended. Nobody may be recording.
 */
export const deleteVoiceFiles = () => deleteFolders([...RECORDER_FOLDERS, UPLOADS_FOLDER]);

/** Deletes all pictures but those of histories. Nobody may be choosing, cropping or sending one. */
export const deletePictureFiles = () => deleteFolders(PICTURE_FOLDERS);

async function deleteFolders(folders: string[]): Promise<void> {
  const places = [getDocumentDirectory(), getCacheDirectory()].filter(Boolean);
  await Promise.all(places.flatMap((place) => folders.map((folder) => deleteFile(`${place}${folder}`))));
}
