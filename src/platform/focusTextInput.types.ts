import type { TextInput } from 'react-native';

/** Opens the keyboard for the field, with the caret behind its text. */
export type FocusTextInput = (input: TextInput) => void;
