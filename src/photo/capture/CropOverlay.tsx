import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { suppressMouseDragEffects } from '@/platform/suppressMouseDragEffects';
import { colors, radii } from '@/ui/designTokens';
import { type CropCorner, type CropRect, moveCropRect, resizeCropRect } from './cropGeometry';

/** In points: neither a word nor a finger fits into less. */
const MIN_CROP_SIZE = 64;
const CROP_HANDLE_HALF_SIZE = 28;
/** What a screen reader's step moves a corner by, in points. */
const STEP = 24;

const CORNERS = [
  { corner: 'top-left', name: '左上角' },
  { corner: 'top-right', name: '右上角' },
  { corner: 'bottom-left', name: '左下角' },
  { corner: 'bottom-right', name: '右下角' },
] as const satisfies { corner: CropCorner; name: string }[];

type CropOverlayProps = {
  crop: SharedValue<CropRect>;
  /** Where the picture lies. */
  frame: CropRect;
};

/** By what the crop is held, and where the finger and the crop were when it touched down. */
type Hold = { by: CropCorner | 'inside'; crop: CropRect; x: number; y: number };
type HeldCropProps = CropOverlayProps & { hold: SharedValue<Hold | null> };

/** The frame over the picture: dragged inside it moves, dragged at a corner it grows or shrinks. */
export function CropOverlay({ crop, frame }: CropOverlayProps) {
  const hold = useSharedValue<Hold | null>(null);
  const drag = useCropDrag({ crop, frame, hold });
  const place = useAnimatedStyle(() => {
    const { x, y, width, height } = crop.get();
    return { left: x, top: y, width, height };
  });
  return (
    <View style={StyleSheet.absoluteFill}>
      <CropMasks crop={crop} />
      <GestureDetector gesture={drag}>
        <Animated.View accessible aria-label="拖动裁切框" style={[styles.frame, place]}>
          {THIRDS.map((line, key) => (
            <View key={key} style={[styles.line, line]} />
          ))}
        </Animated.View>
      </GestureDetector>
      {CORNERS.map(({ corner, name }) => (
        <CropHandleView key={corner} corner={corner} name={name} crop={crop} frame={frame} hold={hold} />
      ))}
    </View>
  );
}

/** Dims what will be cut away. */
function CropMasks({ crop }: Pick<CropOverlayProps, 'crop'>) {
  const above = useAnimatedStyle(() => ({ height: Math.max(0, crop.get().y) }));
  const below = useAnimatedStyle(() => ({ top: crop.get().y + crop.get().height }));
  const before = useAnimatedStyle(() => {
    const { x, y, height } = crop.get();
    return { top: y, height, width: Math.max(0, x) };
  });
  const behind = useAnimatedStyle(() => {
    const { x, y, width, height } = crop.get();
    return { top: y, height, left: x + width };
  });
  return (
    <>
      <Animated.View style={[styles.mask, { top: 0, left: 0, right: 0 }, above]} />
      <Animated.View style={[styles.mask, { bottom: 0, left: 0, right: 0 }, below]} />
      <Animated.View style={[styles.mask, { left: 0 }, before]} />
      <Animated.View style={[styles.mask, { right: 0 }, behind]} />
    </>
  );
}

type CropHandleViewProps = HeldCropProps & { corner: CropCorner; name: string };

function CropHandleView({ corner, name, crop, frame, hold }: CropHandleViewProps) {
  const isLeft = corner === 'top-left' || corner === 'bottom-left';
  const isTop = corner === 'top-left' || corner === 'top-right';
  const drag = useCropDrag({ crop, frame, hold, corner });
  const place = useAnimatedStyle(() => {
    const { x, y, width, height } = crop.get();
    return {
      left: x + (isLeft ? 0 : width) - CROP_HANDLE_HALF_SIZE,
      top: y + (isTop ? 0 : height) - CROP_HANDLE_HALF_SIZE,
    };
  });

  /** Outwards for a larger crop. */
  function step(distance: number) {
    const outwards = { dx: isLeft ? -distance : distance, dy: isTop ? -distance : distance };
    crop.set(resizeCropRect(crop.get(), corner, outwards, frame, MIN_CROP_SIZE));
  }

  return (
    <GestureDetector gesture={drag}>
      <Animated.View
        accessible
        accessibilityRole="adjustable"
        aria-label={`调整裁切框${name}`}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          step(nativeEvent.actionName === 'increment' ? STEP : -STEP)
        }
        style={[styles.handle, place]}
      >
        <View style={styles.dot} />
      </Animated.View>
    </GestureDetector>
  );
}

/** One finger at a time: a second one would pull the crop back and forth. */
function useCropDrag({ crop, frame, hold, corner }: HeldCropProps & { corner?: CropCorner }) {
  const by = corner ?? 'inside';
  return Gesture.Pan()
    .minDistance(0)
    .onBegin(({ absoluteX, absoluteY }) => {
      if (!hold.get()) hold.set({ by, crop: crop.get(), x: absoluteX, y: absoluteY });
    })
    .onStart(() => scheduleOnRN(suppressMouseDragEffects))
    .onUpdate(({ absoluteX, absoluteY }) => {
      const start = hold.get();
      if (start?.by !== by) return;
      const drag = { dx: absoluteX - start.x, dy: absoluteY - start.y };
      crop.set(
        corner
          ? resizeCropRect(start.crop, corner, drag, frame, MIN_CROP_SIZE)
          : moveCropRect(start.crop, drag, frame),
      );
    })
    .onFinalize(() => {
      if (hold.get()?.by === by) hold.set(null);
    });
}

const THIRDS: ViewStyle[] = [
  { left: '33.333%', top: 0, bottom: 0, width: StyleSheet.hairlineWidth },
  { left: '66.666%', top: 0, bottom: 0, width: StyleSheet.hairlineWidth },
  { top: '33.333%', left: 0, right: 0, height: StyleSheet.hairlineWidth },
  { top: '66.666%', left: 0, right: 0, height: StyleSheet.hairlineWidth },
];

const styles = StyleSheet.create({
  mask: { position: 'absolute', backgroundColor: 'rgba(0,0,0,0.62)', pointerEvents: 'none' },
  frame: { position: 'absolute', borderColor: colors.greenMist, borderWidth: 2 },
  line: { position: 'absolute', backgroundColor: 'rgba(255,255,255,0.55)', pointerEvents: 'none' },
  handle: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    width: 2 * CROP_HANDLE_HALF_SIZE,
    height: 2 * CROP_HANDLE_HALF_SIZE,
  },
  dot: {
    width: 18,
    height: 18,
    backgroundColor: colors.foam,
    borderColor: colors.greenQuiet,
    borderRadius: radii.full,
    borderWidth: 2,
  },
});
