import type { View } from 'react-native';

/** Takes the focus from the view that has it. The result gives it back. */
export type TakeFocus = () => () => void;

export type MoveFocusInto = (layer: View) => void;
