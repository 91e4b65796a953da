import { getPendingResultAsync, type ImagePickerResult, launchImageLibraryAsync } from 'expo-image-picker';

export type PickedImage =
  { canceled: true } | { canceled: false; image: { uri: string; width: number; height: number } };

/** A refused photo library. The pickers of today's systems need no permission and never refuse. */
export class PlatformImagePickerPermissionError extends Error {
  readonly name = 'PlatformImagePickerPermissionError';

  constructor() {
    super('PHOTO_LIBRARY_PERMISSION_DENIED');
  }
}

export async function pickPlatformImageFromLibrary(): Promise<PickedImage> {
  const result = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsMultipleSelection: false,
    allowsEditing: false,
    base64: false,
    quality: 1,
  });
  return readPicked(result);
}

/** What was chosen when Android had ended the application meanwhile. It is given once. */
export async function takePendingPlatformImage(): Promise<PickedImage> {
  const result = await getPendingResultAsync();
  return result && 'assets' in result ? readPicked(result) : { canceled: true };
}

function readPicked({ assets }: ImagePickerResult): PickedImage {
  const picked = assets?.[0];
  if (!picked?.uri) return { canceled: true };
  return { canceled: false, image: { uri: picked.uri, width: picked.width, height: picked.height } };
}
