// @ts-expect-error React Native for the browser has no types. Its scroll views keep no context, only its lists do.
export { VirtualizedListContextResetter as SheetScrollContextReset } from 'react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext';
