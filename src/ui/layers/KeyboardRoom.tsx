import type { PropsWithChildren, RefCallback } from 'react';
import { type ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { KeyboardAvoidingView, KeyboardAwareScrollView } from 'react-native-keyboard-controller';

import { spacing } from '../designTokens';

export type KeyboardRoomProps = PropsWithChildren<{
  /** What the lowest view keeps free for the phone's own bar: above a keyboard it needs none of it. */
  bottomInset?: number;
  /** What lies below stays within reach. */
  isLayer?: boolean;
}>;

/**
 * Ends where the keyboard begins, which phones lay over their pages. Put it into a view that begins at the upper edge
 * of the window: its place is reckoned from there.
 */
export function KeyboardRoom({ bottomInset = 0, isLayer, children }: KeyboardRoomProps) {
  return (
    <KeyboardAvoidingView
      behavior="padding"
      keyboardVerticalOffset={-bottomInset}
      style={[styles.room, isLayer && styles.layer]}
    >
      {children}
    </KeyboardAvoidingView>
  );
}

export type FieldScrollViewProps = ScrollViewProps & { ref?: RefCallback<ScrollView> };

/** A page of fields. The line that is being written stays above the keyboard. */
export function FieldScrollView(page: FieldScrollViewProps) {
  return (
    <KeyboardAwareScrollView bottomOffset={spacing.page} keyboardShouldPersistTaps="handled" {...page} />
  );
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  layer: { pointerEvents: 'box-none' },
});
