import { Text } from 'react-native';

import type { FittedTextProps } from './FittedText.types';

/** Text whose font shrinks until it fits its lines. */
export function FittedText({ numberOfLines = 1, ...text }: FittedTextProps) {
  return <Text adjustsFontSizeToFit numberOfLines={numberOfLines} {...text} />;
}
