import {
  createInitialCropRect,
  fitContainedImage,
  mapCropRectToImagePixels,
  moveCropRect,
  resizeCropRect,
} from './cropGeometry';

const AREA = { width: 360, height: 640 };
const PHOTO = { width: 3000, height: 4000 };
const FRAME = { x: 0, y: 80, width: 360, height: 480 };
const FIRST_CROP = { x: 18, y: 98, width: 324, height: 444 };

test('a photo lies in the middle of its area, with a first crop just inside it', () => {
  expect(fitContainedImage(AREA, PHOTO)).toEqual(FRAME);
  expect(createInitialCropRect(FRAME)).toEqual(FIRST_CROP);
  expect(createInitialCropRect(fitContainedImage(AREA, { width: 4000, height: 3000 })).x).toBe(13.5);
  expect(fitContainedImage(AREA, { width: 0, height: NaN }).width).toBe(0);
});

test.each([
  { drag: { dx: -50, dy: 100 }, crop: { ...FIRST_CROP, x: 0, y: 116 }, because: 'it stays in the picture' },
  { drag: { dx: 10, dy: -5 }, crop: { ...FIRST_CROP, x: 28, y: 93 }, because: 'it follows the finger' },
])('moved by $drag: $because', ({ drag, crop }) => {
  expect(moveCropRect(FIRST_CROP, drag, FRAME)).toEqual(crop);
});

test.each([
  { corner: 'bottom-right', drag: { dx: -400, dy: 0 }, crop: { ...FIRST_CROP, width: 64 } },
  { corner: 'top-left', drag: { dx: 900, dy: 900 }, crop: { x: 278, y: 478, width: 64, height: 64 } },
  { corner: 'top-right', drag: { dx: 90, dy: -90 }, crop: { x: 18, y: 80, width: 342, height: 462 } },
  { corner: 'bottom-left', drag: { dx: 10, dy: -44 }, crop: { x: 28, y: 98, width: 314, height: 400 } },
] as const)('the $corner corner dragged by $drag leaves the opposite one alone', ({ corner, drag, crop }) => {
  expect(resizeCropRect(FIRST_CROP, corner, drag, FRAME, 64)).toEqual(crop);
});

test('a crop becomes pixels inside the photo', () => {
  expect(mapCropRectToImagePixels(FIRST_CROP, FRAME, PHOTO)).toEqual({
    originX: 150,
    originY: 150,
    width: 2700,
    height: 3700,
  });
  const atTheEdge = { x: 300, y: 500, width: 60.4, height: 60.4 };
  expect(mapCropRectToImagePixels(atTheEdge, FRAME, PHOTO)).toMatchObject({ originX: 2500, width: 500 });
  const tiny = { x: 360, y: 560, width: 0, height: 0 };
  expect(mapCropRectToImagePixels(tiny, FRAME, PHOTO)).toMatchObject({ originX: 2999, width: 1, height: 1 });
  expect(() => mapCropRectToImagePixels(FIRST_CROP, { ...FRAME, width: 0 }, PHOTO)).toThrow(
    'INVALID_IMAGE_CROP_GEOMETRY',
  );
});
