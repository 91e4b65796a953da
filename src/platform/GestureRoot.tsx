/** Stands around whatever is dragged. Not around everything: a start that shows nothing to drag needs none of its code. */
export { GestureHandlerRootView as GestureRoot } from 'react-native-gesture-handler';
