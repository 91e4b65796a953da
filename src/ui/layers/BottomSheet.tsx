import SlidingSheet, { type BottomSheetBackgroundProps } from '@gorhom/bottom-sheet';
import { memo, type PropsWithChildren, useEffect, useEffectEvent, useRef } from 'react';
import { type ColorValue, Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';

import { colors, radii } from '../designTokens';
import { Layer } from './LayerHost';
import { SheetScrollContextReset } from './SheetScrollContextReset';

export const SHEET_HANDLE_HEIGHT = 16;
const LEAVING_MS = 200;
/**
 * A browser brings what is focused into sight. Of a sheet that is still rising it would scroll the frame, for good,
 * since only "clip" forbids that. Phones know neither the trouble nor these properties.
 */
const UNSCROLLABLE = { overflowX: 'clip', overflowY: 'clip' } as ViewStyle;

export type BottomSheetProps = PropsWithChildren<{
  /** What a screen reader calls it. */
  label: string;
  /** Zero until it is known. */
  height: number;
  backgroundColor: ColorValue;
  hasHandle: boolean;
  isContentDraggable: boolean;
  /** It has been closed and slides out of sight, with the content that it had. */
  isLeaving: boolean;
  /** The learner went back or pressed outside. Without it the sheet can be neither dismissed nor dragged. */
  onDismiss?: () => void;
  /** It is out of sight: the learner has dragged it there, or it was leaving. */
  onOutOfSight: () => void;
  /** How much height there is. */
  onRoomChange: (height: number) => void;
}>;

/** The sheet itself: it rises from the lower edge when it is mounted. `AppBottomSheet` is what screens use. */
export function BottomSheet({
  label,
  height,
  backgroundColor,
  hasHandle,
  isContentDraggable,
  isLeaving,
  onDismiss,
  onOutOfSight,
  onRoomChange,
  children,
}: BottomSheetProps) {
  const sheet = useRef<SlidingSheet>(null);
  /** From -1, out of sight, to 0. */
  const openness = useSharedValue(-1);

  const reportOutOfSight = useEffectEvent(onOutOfSight);
  useEffect(() => {
    if (!isLeaving) return;
    sheet.current?.close({ duration: LEAVING_MS, easing: Easing.in(Easing.quad) });
    // The library says nothing when a sheet closes that had not yet begun to open.
    const timer = setTimeout(() => reportOutOfSight(), 2 * LEAVING_MS);
    return () => clearTimeout(timer);
  }, [isLeaving]);

  return (
    <Layer kind="sheet" onBack={onDismiss} isLeaving={isLeaving}>
      <View style={styles.layer}>
        <Shade openness={openness} onPress={onDismiss} />
        <View
          role="dialog"
          aria-modal
          aria-label={label}
          onLayout={({ nativeEvent }) => onRoomChange(nativeEvent.layout.height)}
          style={styles.room}
        >
          <SlidingSheet
            ref={sheet}
            index={isLeaving ? -1 : 0}
            snapPoints={[Math.max(height, 1)]}
            enableDynamicSizing={false}
            enablePanDownToClose={onDismiss !== undefined}
            enableHandlePanningGesture={onDismiss !== undefined}
            enableContentPanningGesture={isContentDraggable && onDismiss !== undefined}
            // Sideways movements belong to what the sheet shows.
            activeOffsetY={[-10, 10]}
            failOffsetX={[-10, 10]}
            animatedIndex={openness}
            onClose={onOutOfSight}
            handleComponent={hasHandle ? Handle : null}
            containerStyle={UNSCROLLABLE}
            backgroundComponent={Background}
            backgroundStyle={[styles.background, { backgroundColor }]}
            accessible={false}
            accessibilityLabel={null}
            accessibilityRole={null}
          >
            <SheetScrollContextReset>
              <Content isHeld={isLeaving}>{children}</Content>
            </SheetScrollContextReset>
          </SlidingSheet>
        </View>
      </View>
    </Layer>
  );
}

/** Owners often clear what a sheet shows when they close it; it is still seen sliding away. */
const Content = memo(
  function Content({ children }: PropsWithChildren<{ isHeld: boolean }>) {
    return children;
  },
  (_shown, next) => next.isHeld,
);

function Shade({ openness, onPress }: { openness: SharedValue<number>; onPress?: () => void }) {
  const fading = useAnimatedStyle(() => ({ opacity: openness.get() + 1 }));
  return (
    <Animated.View style={[styles.shade, fading]}>
      <Pressable aria-hidden tabIndex={-1} onPress={onPress} style={styles.shadeButton} />
    </Animated.View>
  );
}

/** The library's own would be read out, in English and as something to adjust. */
function Background({ style, pointerEvents }: BottomSheetBackgroundProps) {
  return <View style={[style, { pointerEvents }]} />;
}

function Handle() {
  return (
    <View style={styles.handle}>
      <View style={styles.grip} />
    </View>
  );
}

const styles = StyleSheet.create({
  shade: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.34)' },
  shadeButton: { flex: 1 },
  layer: { flex: 1, pointerEvents: 'box-none' },
  room: { flex: 1, pointerEvents: 'box-none' },
  background: { borderTopLeftRadius: radii.sheet, borderTopRightRadius: radii.sheet },
  handle: { height: SHEET_HANDLE_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  grip: { width: 36, height: 4, borderRadius: radii.full, backgroundColor: colors.clayLine },
});
