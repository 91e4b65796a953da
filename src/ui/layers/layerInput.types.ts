import type { View } from 'react-native';

/** Calls the handler on the phone's back action, in a browser on Escape. The result ends it. */
export type SubscribeToBackAction = (handler: () => void) => () => void;

/** Takes the focus from the view that has it. The result gives it back. */
export type TakeFocus = () => () => void;

export type MoveFocusInto = (layer: View) => void;
