import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, radii } from '@/ui/designTokens';

/** A finger that goes further than this, in points, drags or scrolls: it does not tap. */
const TAP_TOLERANCE = 8;
const THUMB_SIZE = 18;

type TapOnlyProgressSliderProps = {
  /** In percent. */
  progress: number;
  /** Read out as its value. */
  valueText: string;
  disabled: boolean;
  onTap: (progress: number) => void;
  /** A screen reader's way to move: one step back or on. */
  onStep: (direction: 1 | -1) => void;
};

/** A bar that moves where it is tapped. It can't be dragged, so a scroll that begins on it moves nothing. */
export function TapOnlyProgressSlider({
  progress,
  valueText,
  disabled,
  onTap,
  onStep,
}: TapOnlyProgressSliderProps) {
  const [width, setWidth] = useState(0);
  const touch = useRef({ x: 0, y: 0, hasMoved: false });

  return (
    <View
      accessible
      role="slider"
      aria-label="播放进度"
      aria-disabled={disabled}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(progress)}
      aria-valuetext={valueText}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => onStep(nativeEvent.actionName === 'increment' ? 1 : -1)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={() => !disabled}
      onResponderGrant={({ nativeEvent: { pageX, pageY } }) => {
        touch.current = { x: pageX, y: pageY, hasMoved: false };
      }}
      onResponderMove={({ nativeEvent: { pageX, pageY } }) => {
        const { x, y } = touch.current;
        if (Math.max(Math.abs(pageX - x), Math.abs(pageY - y)) > TAP_TOLERANCE) touch.current.hasMoved = true;
      }}
      onResponderRelease={({ nativeEvent }) => {
        if (touch.current.hasMoved || disabled || width === 0) return;
        onTap(Math.min(Math.max(0, (nativeEvent.locationX / width) * 100), 100));
      }}
      style={styles.touchArea}
    >
      <ReadonlyProgressSlider progress={progress} />
      <View style={[styles.thumb, { left: `${progress}%` }]} />
    </View>
  );
}

/** A bar that is filled up to `progress` percent. */
export function ReadonlyProgressSlider({ progress }: { progress: number }) {
  return (
    <View style={styles.bar}>
      <View style={[styles.fill, { width: `${progress}%` }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  // What lies inside takes no touches: they are measured from the edge of this view.
  touchArea: { flex: 1, justifyContent: 'center', height: 44 },
  bar: {
    height: 8,
    overflow: 'hidden',
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
    pointerEvents: 'none',
  },
  fill: { height: 8, borderRadius: radii.full, backgroundColor: colors.greenQuiet },
  thumb: {
    position: 'absolute',
    width: THUMB_SIZE,
    height: THUMB_SIZE,
    marginLeft: -THUMB_SIZE / 2,
    borderRadius: radii.full,
    borderWidth: 3,
    borderColor: colors.foam,
    backgroundColor: colors.greenQuiet,
    pointerEvents: 'none',
  },
});
