import { useKeyboardState } from 'react-native-keyboard-controller';

/** Stands once, around everything. It tells `KeyboardRoom` and its neighbours where the keyboard is. */
export { KeyboardProvider } from 'react-native-keyboard-controller';

/** How much of the window's lower end the keyboard covers. */
export function useKeyboardHeight(): number {
  return useKeyboardState(({ isVisible, height }) => (isVisible ? height : 0));
}
