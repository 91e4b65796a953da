import { getCarouselHeight, getCarouselWidth } from './carouselSize';

test.each([
  { window: 20, width: 0, height: 112 },
  { window: 375, width: 343, height: 112 },
  { window: 532, width: 500, height: 143 },
  { window: 768, width: 704, height: 235 },
  { window: 1280, width: 860, height: 297 },
])('in a window $window wide the carousel is $width by $height', ({ window, width, height }) => {
  expect(getCarouselWidth(window)).toBe(width);
  expect(getCarouselHeight(window, width)).toBe(height);
});
