import { ImageManipulator, type ImageManipulatorContext, SaveFormat } from 'expo-image-manipulator';
import { getOperatingSystem } from '../operatingSystem';
import type { PlatformPicture } from './camera.types';

/** In pixels of the picture. */
export type PixelCropRect = { originX: number; originY: number; width: number; height: number };

/** Writes the part to a new JPEG file, and gives its bytes too. */
export const cropPicture = (uri: string, part: PixelCropRect): Promise<PlatformPicture> =>
  redraw(uri, (picture) => picture.crop(part));

/**
 * For whoever reads nothing but pixels. An iPhone's camera saves them as the phone was held, and notes beside them how to
 * turn the picture.
 */
export async function turnPictureUpright(picture: PlatformPicture): Promise<PlatformPicture> {
  return getOperatingSystem() === 'ios' ? redraw(picture.uri, (upright) => upright) : picture;
}

async function redraw(
  uri: string,
  change: (picture: ImageManipulatorContext) => ImageManipulatorContext,
): Promise<PlatformPicture> {
  // Phones hold each unpacked picture until it is let go.
  const whole = ImageManipulator.manipulate(uri);
  try {
    const drawn = await change(whole).renderAsync();
    try {
      return await drawn.saveAsync({ format: SaveFormat.JPEG, compress: 0.9, base64: true });
    } finally {
      drawn.release();
    }
  } finally {
    whole.release();
  }
}
