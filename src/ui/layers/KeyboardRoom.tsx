import { type ComponentProps, type PropsWithChildren, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { getOperatingSystem } from '@/platform/operatingSystem';
import { useKeyboardTop } from '@/platform/useKeyboardTop';

type KeyboardRoomProps = PropsWithChildren<{
  /** What the lowest view keeps free for the phone's own bar: above a keyboard it needs none of it. */
  bottomInset?: number;
  /** In it lies a `ScrollView` with `automaticallyAdjustKeyboardInsets`: an iPhone's makes room by itself. */
  isScrolled?: boolean;
  /** What lies below stays within reach. */
  isLayer?: boolean;
}>;

/**
 * Ends where the keyboard begins, which phones lay over their pages. Put it into a view that begins at the upper edge
 * of the window: its place is reckoned from there.
 */
export function KeyboardRoom({ bottomInset = 0, isScrolled, isLayer, children }: KeyboardRoomProps) {
  const [lowerEdge, setLowerEdge] = useState(0);
  const keyboardTop = useKeyboardTop();
  const isCovered = keyboardTop !== undefined && !(isScrolled && getOperatingSystem() === 'ios');
  const paddingBottom = isCovered ? Math.max(0, lowerEdge - bottomInset - keyboardTop) : 0;
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setLowerEdge(layout.y + layout.height)}
      style={[styles.room, isLayer && styles.layer, { paddingBottom }]}
    >
      {children}
    </View>
  );
}

/** A page of fields. */
export function FieldScrollView(page: ComponentProps<typeof ScrollView>) {
  return (
    <KeyboardRoom isScrolled>
      <ScrollView automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled" {...page} />
    </KeyboardRoom>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  // A browser knows "box-none" from style sheets only.
  layer: { pointerEvents: 'box-none' },
});
