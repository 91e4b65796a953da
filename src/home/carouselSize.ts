/** From this window width on, a page is wide: a tablet, or a browser on a desk. */
const WIDE_WINDOW = 768;
const WIDEST_WINDOW = 1024;

/** For as long as the card that the carousel should match has not been measured. */
export function getCarouselWidth(windowWidth: number): number {
  const margins = windowWidth >= WIDE_WINDOW ? 64 : 32;
  const width = Math.max(0, windowWidth - margins);
  return windowWidth >= WIDEST_WINDOW ? Math.min(860, width) : width;
}

export function getCarouselHeight(windowWidth: number, carouselWidth: number): number {
  const { ratio, lowest, highest } =
    windowWidth >= WIDEST_WINDOW
      ? { ratio: 2.9, lowest: 220, highest: 300 }
      : windowWidth >= WIDE_WINDOW
        ? { ratio: 3, lowest: 220, highest: 260 }
        : { ratio: 3.5, lowest: 112, highest: 150 };
  return Math.round(Math.min(highest, Math.max(lowest, carouselWidth / ratio)));
}
