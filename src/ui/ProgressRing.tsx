import { type ColorValue, StyleSheet } from 'react-native';
import { Circle, Svg } from 'react-native-svg';

type ProgressRingProps = {
  size: number;
  strokeWidth: number;
  /** From 0 to 1. */
  progress: number;
  color: ColorValue;
  trackColor: ColorValue;
};

/** Lies around what stands in the middle of its parent. Screen readers know nothing of it. */
export function ProgressRing({ size, strokeWidth, progress, color, trackColor }: ProgressRingProps) {
  const radius = (size - strokeWidth) / 2;
  const length = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth, fill: 'none' };
  return (
    <Svg width={size} height={size} style={styles.ring}>
      <Circle {...circle} stroke={trackColor} />
      {/* A round cap would draw a dot for nothing. */}
      {progress > 0 && (
        <Circle
          {...circle}
          stroke={color}
          strokeLinecap="round"
          strokeDasharray={length}
          strokeDashoffset={length * (1 - progress)}
        />
      )}
    </Svg>
  );
}

const styles = StyleSheet.create({
  // The arc begins at the top.
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
});
