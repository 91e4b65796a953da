import type { StyleProp, TextStyle } from 'react-native';

export type FittedTextProps = {
  children: string;
  /** The font shrinks to no less than this share of its size; what still does not fit is cut. */
  minimumFontScale: number;
  numberOfLines?: number;
  allowFontScaling?: boolean;
  style?: StyleProp<TextStyle>;
};
