/**
 * Sets the limits of the reading text size and derives the other text measures from it.
 */
export const MIN_READING_TEXT_SIZE = 14;
export const MAX_READING_TEXT_SIZE = 24;
export const DEFAULT_READING_TEXT_SIZE = 16;

/**
 * Rounds first, then limits: 15.5 gives 16 and 40 gives 24. NaN would pass through, so callers
 * must rule it out.
 */
export function clampReadingTextSize(size: number): number {
  return Math.min(Math.max(Math.round(size), MIN_READING_TEXT_SIZE), MAX_READING_TEXT_SIZE);
}

export function setReadingTextSize(currentSize: number, delta: number): number {
  return clampReadingTextSize(currentSize + delta);
}

export type ReadingTextMetrics = {
  bodyLineHeight: number;
  headingSize: number;
  headingLineHeight: number;
  listMarkerSize: number;
};

/**
 * Size 16 gives line height 27, headings of 21 on 29, and markers of 15.
 */
export function getReadingTextMetrics(size: number): ReadingTextMetrics {
  const bodySize = clampReadingTextSize(size);
  const headingSize = bodySize + 5;
  return {
    bodyLineHeight: Math.round(bodySize * 1.7),
    headingSize,
    headingLineHeight: Math.round(headingSize * 1.38),
    listMarkerSize: Math.max(13, bodySize - 1),
  };
}
