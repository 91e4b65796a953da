import type { PixelCropRect } from '@/platform/pictures/cropPicture';

/** In points of the editor's picture area, from its top left corner. Fractions stay. */
export type CropRect = { x: number; y: number; width: number; height: number };
export type CropCorner = 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';

type Size = { width: number; height: number };
type Drag = { dx: number; dy: number };

const MAX_INSET = 20;
const INSET_SHARE = 0.05;

/** Where the limits cross, the lower one holds. Stands before the functions that run beside it on the UI thread: those take it along when they are made. */
function clamp(value: number, low: number, high: number): number {
  'worklet';
  return Math.min(Math.max(value, low), Math.max(low, high));
}

/** Where the picture lies when it is shown whole in the middle of its container. */
export function fitContainedImage(container: Size, image: Size): CropRect {
  if (!hasExtent(container) || !hasExtent(image)) return { x: 0, y: 0, width: 0, height: 0 };
  const scale = Math.min(container.width / image.width, container.height / image.height);
  const width = image.width * scale;
  const height = image.height * scale;
  return { x: (container.width - width) / 2, y: (container.height - height) / 2, width, height };
}

/** Nearly the whole picture; the inset shows that there is something to drag. */
export function createInitialCropRect(frame: CropRect): CropRect {
  const inset = Math.min(MAX_INSET, frame.width * INSET_SHARE, frame.height * INSET_SHARE);
  return {
    x: frame.x + inset,
    y: frame.y + inset,
    width: Math.max(1, frame.width - 2 * inset),
    height: Math.max(1, frame.height - 2 * inset),
  };
}

export function moveCropRect(start: CropRect, { dx, dy }: Drag, frame: CropRect): CropRect {
  'worklet';
  return {
    ...start,
    x: clamp(start.x + dx, frame.x, frame.x + frame.width - start.width),
    y: clamp(start.y + dy, frame.y, frame.y + frame.height - start.height),
  };
}

/** The corner follows the drag, the opposite one stays. */
export function resizeCropRect(
  start: CropRect,
  corner: CropCorner,
  { dx, dy }: Drag,
  frame: CropRect,
  minSize: number,
): CropRect {
  'worklet';
  let left = start.x;
  let top = start.y;
  let right = start.x + start.width;
  let bottom = start.y + start.height;
  if (corner === 'top-left' || corner === 'bottom-left') left = clamp(left + dx, frame.x, right - minSize);
  else right = clamp(right + dx, left + minSize, frame.x + frame.width);
  if (corner === 'top-left' || corner === 'top-right') top = clamp(top + dy, frame.y, bottom - minSize);
  else bottom = clamp(bottom + dy, top + minSize, frame.y + frame.height);
  return { x: left, y: top, width: right - left, height: bottom - top };
}

/** At least one pixel, and none outside the picture. */
export function mapCropRectToImagePixels(crop: CropRect, frame: CropRect, image: Size): PixelCropRect {
  if (!hasExtent(frame) || !hasExtent(image)) throw new Error('INVALID_IMAGE_CROP_GEOMETRY');
  const scaleX = image.width / frame.width;
  const scaleY = image.height / frame.height;
  const originX = clamp(Math.round((crop.x - frame.x) * scaleX), 0, image.width - 1);
  const originY = clamp(Math.round((crop.y - frame.y) * scaleY), 0, image.height - 1);
  const right = clamp(Math.round((crop.x + crop.width - frame.x) * scaleX), originX + 1, image.width);
  const bottom = clamp(Math.round((crop.y + crop.height - frame.y) * scaleY), originY + 1, image.height);
  return { originX, originY, width: right - originX, height: bottom - originY };
}

function hasExtent({ width, height }: Size): boolean {
  return [width, height].every((length) => Number.isFinite(length) && length > 0);
}
