import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

type StaticSelectableTextProps = { text: string; numberOfLines?: number; style?: StyleProp<TextStyle> };

/** Text that the learner can select and copy. */
export function StaticSelectableText({ text, numberOfLines, style }: StaticSelectableTextProps) {
  return (
    <Text selectable numberOfLines={numberOfLines} style={[styles.text, style]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  /** Without a weight of its own, an Android phone that is set to bold text would cut its end off. */
  text: { fontWeight: '400' },
});

/** The same, under the name for body text. */
export const SelectableBodyText = StaticSelectableText;
