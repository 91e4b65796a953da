import { type StyleProp, Text, type TextStyle } from 'react-native';

type StaticSelectableTextProps = { text: string; numberOfLines?: number; style?: StyleProp<TextStyle> };

/** Text that the learner can select and copy. */
export function StaticSelectableText({ text, numberOfLines, style }: StaticSelectableTextProps) {
  return (
    <Text selectable numberOfLines={numberOfLines} style={style}>
      {text}
    </Text>
  );
}

/** The same, under the name for body text. */
export const SelectableBodyText = StaticSelectableText;
