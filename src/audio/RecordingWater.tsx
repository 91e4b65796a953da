/*
 * Draws two waves, one over the other, that slide in opposite directions without end and stand
 * higher the louder the voice is. A single cycle from 0 to 1 moves both layers, which keeps them
 * in step, while the caller's `level` sets their height.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';

const HALF_WAVE = 15;
/**
 * Wide enough to cover the button at each point of the slide: the layer begins at -21 and moves at
 * most 30 to the left, so its right edge stays at 99 or beyond. It must be a whole number of half
 * waves.
 */
const WIDTH = 10 * HALF_WAVE;
const DEPTH = 78;
const CYCLE_MS = 2_400;

type Wave = {
  baseline: number;
  /** -1 begins with a crest, 1 with a trough. */
  start: 1 | -1;
  fill: string;
  opacity: number;
  height: { silent: number; loud: number };
  /**
   * Covers exactly one wave, two halves, so the end of a cycle looks like its beginning and the
   * restart doesn't show.
   */
  slide: { from: number; to: number };
};

const BACK: Wave = {
  baseline: 12,
  start: -1,
  fill: 'rgba(159,52,46,0.10)',
  opacity: 0.82,
  height: { silent: 30, loud: 45 },
  slide: { from: -2 * HALF_WAVE, to: 0 },
};
const FRONT: Wave = {
  baseline: 10,
  start: 1,
  fill: 'rgba(159,52,46,0.16)',
  opacity: 0.92,
  height: { silent: 24, loud: 39 },
  slide: { from: 0, to: -2 * HALF_WAVE },
};

/** Water that rises in a round button with the voice. The button cuts off what lies outside. */
export function RecordingWater({ level }: { level: SharedValue<number> }) {
  const cycle = useSharedValue(0);
  useEffect(() => {
    cycle.set(withRepeat(withTiming(1, { duration: CYCLE_MS, easing: Easing.linear }), -1));
  }, [cycle]);
  return (
    <View style={styles.water}>
      <WaveLayer wave={BACK} level={level} cycle={cycle} />
      <WaveLayer wave={FRONT} level={level} cycle={cycle} />
    </View>
  );
}

type WaveLayerProps = { wave: Wave; level: SharedValue<number>; cycle: SharedValue<number> };

function WaveLayer({ wave: { height, slide, ...wave }, level, cycle }: WaveLayerProps) {
  // At level 0.5 the back layer is 30 + 15 * 0.5 = 37.5 high. It stands on the bottom and its
  // drawing hangs from the top, so growing lifts the wave line; `DEPTH` must exceed the loudest
  // height.
  const moving = useAnimatedStyle(() => ({
    height: height.silent + (height.loud - height.silent) * level.get(),
    transform: [{ translateX: slide.from + (slide.to - slide.from) * cycle.get() }],
  }));
  // `q` draws the first half wave, 3.5 at its peak, as a curve goes half as far as its control
  // point. Each `t` mirrors the one before, so nine of them complete ten halves.
  const swell = `M0 ${wave.baseline}q${HALF_WAVE / 2} ${7 * wave.start} ${HALF_WAVE} 0`;
  const line = swell + `t${HALF_WAVE} 0`.repeat(WIDTH / HALF_WAVE - 1);
  return (
    <Animated.View style={[styles.layer, { opacity: wave.opacity }, moving]}>
      <Svg width={WIDTH} height={DEPTH}>
        <Path d={`${line}V${DEPTH}H0Z`} fill={wave.fill} />
      </Svg>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  water: { ...StyleSheet.absoluteFill },
  layer: { position: 'absolute', bottom: 0, left: -21, width: WIDTH, overflow: 'hidden' },
});
