import { ScrollView, StyleSheet, View } from 'react-native';

import type { FieldScrollViewProps, KeyboardRoomProps } from './KeyboardRoom';

/** A browser moves the page out of its keyboard's way. */
export function KeyboardRoom({ isLayer, children }: KeyboardRoomProps) {
  return <View style={[styles.room, isLayer && styles.layer]}>{children}</View>;
}

export function FieldScrollView(page: FieldScrollViewProps) {
  return <ScrollView keyboardShouldPersistTaps="handled" {...page} />;
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  // A browser knows "box-none" from style sheets only.
  layer: { pointerEvents: 'box-none' },
});
