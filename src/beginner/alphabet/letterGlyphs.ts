import outlines from '@assets/letterOutlines.json';

/** Side of the square in which letters are traced. */
export const LETTER_TRACING_BOX_SIZE = 256;

/** Closed contours of points [x, y] in that square. A contour within another one is a hole. */
export type RussianLetterGlyph = number[][][];

/** The handwritten capital and small letters that can be traced. */
export const RUSSIAN_LETTER_GLYPHS: Partial<Record<string, RussianLetterGlyph>> = outlines;

/** SVG path data, to be filled by the even-odd rule. */
export function buildGlyphPath(glyph: RussianLetterGlyph): string {
  return glyph
    .filter((contour) => contour.length > 0)
    .map((contour) => `M${contour.map((point) => point.join(' ')).join('L')}Z`)
    .join(' ');
}
