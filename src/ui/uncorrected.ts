import { Platform } from 'react-native';

/**
 * For fields in which a keyboard must not put words of its own. On Android "off" takes the suggestions too, and some
 * keyboards write Chinese with these alone.
 */
export const UNCORRECTED = {
  autoCorrect: Platform.OS === 'android' ? undefined : false,
  spellCheck: false,
} as const;
