import type { StyleProp, TextStyle } from 'react-native';

import { FittedText } from '@/ui/text/FittedText';

type FittedWordsProps = { text: string; style?: StyleProp<TextStyle> };

/** Large Russian text: one word shrinks rather than breaks, several may go on in a second line. */
export function FittedWords({ text, style }: FittedWordsProps) {
  return (
    <FittedText numberOfLines={/\s/.test(text) ? 2 : 1} minimumFontScale={0.5} style={style}>
      {text}
    </FittedText>
  );
}
