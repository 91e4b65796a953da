import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

/** In pixels of the picture. */
export type PixelCropRect = { originX: number; originY: number; width: number; height: number };

/** Writes the part to a new JPEG file, and gives its bytes too. */
export async function cropPicture(
  uri: string,
  part: PixelCropRect,
): Promise<{ uri: string; width: number; height: number; base64?: string }> {
  // Phones hold each unpacked picture until it is let go.
  const whole = ImageManipulator.manipulate(uri);
  try {
    const cut = await whole.crop(part).renderAsync();
    try {
      return await cut.saveAsync({ format: SaveFormat.JPEG, compress: 0.9, base64: true });
    } finally {
      cut.release();
    }
  } finally {
    whole.release();
  }
}
