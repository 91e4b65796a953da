/**
 * Stands once, around everything. Without it a phone's gestures are dead, and on Android one that stands inside a
 * scrolled page loses its touches to the scrolling.
 */
export { GestureHandlerRootView as GestureRoot } from 'react-native-gesture-handler';
