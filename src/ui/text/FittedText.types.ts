import type { StyleProp, TextProps, TextStyle } from 'react-native';

export type FittedTextProps = Pick<TextProps, 'role'> & {
  children: string;
  /** The font shrinks to no less than this share of its size; what still does not fit is cut. */
  minimumFontScale: number;
  numberOfLines?: number;
  allowFontScaling?: boolean;
  /** How far the text grows with the system font. */
  maxFontSizeMultiplier?: number;
  style?: StyleProp<TextStyle>;
};
