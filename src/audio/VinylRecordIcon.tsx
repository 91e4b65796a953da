/*
 * Draws a small record and turns it while `isPlaying` is true. The angle lives in a shared value
 * that outlasts the effect: stopping cancels the animation but leaves the value, and the next
 * start goes on from there.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Circle, Path } from 'react-native-svg';
import { colors, radii } from '@/ui/designTokens';

const TURN_MS = 1_800;
/**
 * Equals the side of the `viewBox`, so one unit of the drawing is one point. The base of 40 shows
 * as a rim of 3 around it.
 */
const DISC_SIZE = 34;

const TONES = {
  audio: { base: colors.greenSoft, label: colors.greenQuiet },
  speech: { base: colors.goldLightest, label: colors.gold },
} as const;

type VinylRecordIconProps = { isPlaying: boolean; tone: keyof typeof TONES };

/** A record that turns while it plays, and stays as it lies when it stops. */
export function VinylRecordIcon({ isPlaying, tone }: VinylRecordIconProps) {
  const angle = useSharedValue(0);
  useEffect(() => {
    if (!isPlaying) return;
    // A record stopped at 500 degrees goes on from 140, which looks the same. Without the
    // remainder the angle would grow with the pauses.
    const start = angle.get() % 360;
    angle.set(start);
    // Each repeat starts again from `start`, which looks just like `start + 360`, so the turns
    // join without a jump. Linear easing keeps the speed even across the seam.
    angle.set(withRepeat(withTiming(start + 360, { duration: TURN_MS, easing: Easing.linear }), -1));
    // Runs on a pause and on unmount; the repeat has no end of its own.
    return () => cancelAnimation(angle);
  }, [isPlaying, angle]);
  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }));

  const { base, label } = TONES[tone];
  return (
    <View aria-hidden style={[styles.base, { backgroundColor: base }]}>
      <Animated.View style={turning}>
        <Svg width={DISC_SIZE} height={DISC_SIZE} viewBox="0 0 34 34">
          <Circle cx={17} cy={17} r={17} fill="#000" />
          <Circle cx={17} cy={17} r={14} stroke="rgba(255,255,255,0.14)" fill="none" />
          <Circle cx={17} cy={17} r={10.5} stroke="rgba(255,255,255,0.14)" fill="none" />
          <Path d="M7 10a12 12 0 0 1 6-5" stroke="rgba(255,255,255,0.5)" strokeLinecap="round" fill="none" />
          <Circle cx={17} cy={17} r={7} fill={label} />
          <Circle cx={17} cy={17} r={1.5} fill={colors.foam} />
        </Svg>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  base: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: radii.full,
  },
});
