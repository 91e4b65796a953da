import { type StyleProp, Text, type TextStyle } from 'react-native';

import { tokenizeStressedRussianText } from '@/contracts';
import { colors } from '@/ui/designTokens';
import { PressableText } from '@/ui/text/PressableText';

type TappableRussianTextProps = {
  text: string;
  /** For screen readers: what a press on the word does. */
  describePress: (word: string) => string;
  onWordPress: (word: string) => void;
  style?: StyleProp<TextStyle>;
  /** Of the words. */
  wordColor?: string;
};

/** Each Russian word is a button; what stands between them is plain text. */
export function TappableRussianText({
  text,
  describePress,
  onWordPress,
  style,
  wordColor = colors.greenQuiet,
}: TappableRussianTextProps) {
  return (
    <Text style={style}>
      {tokenizeStressedRussianText(text).map((token, place) =>
        token.kind === 'text' ? (
          token.text
        ) : (
          <PressableText
            key={place}
            role="button"
            aria-label={describePress(token.text)}
            onPress={() => onWordPress(token.text)}
            style={{ color: wordColor }}
          >
            {token.text}
          </PressableText>
        ),
      )}
    </Text>
  );
}
