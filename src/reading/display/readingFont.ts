import type { TextStyle } from 'react-native';
import { removeRussianAccents } from '@/contracts';
import { getOperatingSystem } from '@/platform/operatingSystem';
import { fontFamilies } from '@/ui/designTokens';

/** Android has neither font, and would draw them without serifs. */
const SERIF_FONTS: (string | undefined)[] = ['Georgia', 'Times New Roman'];

/** The name under which the phone knows a font that the learner has chosen. */
export function getDrawnFontFamily(
  fontFamily: string | undefined,
  system = getOperatingSystem(),
): string | undefined {
  return system === 'android' && SERIF_FONTS.includes(fontFamily) ? 'serif' : fontFamily;
}

/** The handwriting has one weight: phones would show another font for any other. */
export function getReadingFontWeight(
  fontFamily: string | undefined,
  weight: TextStyle['fontWeight'],
): TextStyle['fontWeight'] {
  return fontFamily === fontFamilies.russianHandwriting ? '400' : weight;
}

/** The handwriting has no stress mark: phones would draw one of another font beside the letter. */
export function writeInReadingFont(fontFamily: string | undefined, text: string): string {
  return fontFamily === fontFamilies.russianHandwriting ? removeRussianAccents(text) : text;
}
