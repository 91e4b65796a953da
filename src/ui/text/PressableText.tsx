import { Text, type TextProps } from 'react-native';

/** A word or a link within a text. */
export function PressableText(props: TextProps) {
  return <Text {...props} />;
}
