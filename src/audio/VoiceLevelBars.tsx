import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { radii } from '@/ui/designTokens';

type VoiceLevelBarsProps = {
  /** From 0 to 1. */
  level: SharedValue<number>;
  /** How much each bar makes of the voice. */
  weights: readonly number[];
  /** The lowest bar in silence. */
  restHeight: number;
  /** What a full voice adds to a bar's foot, by its weight. */
  voiceHeight: { foot: number; rise: number };
  barWidth: number;
  color: string;
};

/** A row of bars that rise and fall with a voice. */
export function VoiceLevelBars({ weights, barWidth, ...bar }: VoiceLevelBarsProps) {
  return (
    <View style={[styles.row, { gap: barWidth }]}>
      {weights.map((weight, place) => (
        <Bar key={place} place={place} weight={weight} width={barWidth} {...bar} />
      ))}
    </View>
  );
}

type BarProps = Omit<VoiceLevelBarsProps, 'weights' | 'barWidth'> & {
  place: number;
  weight: number;
  width: number;
};

function Bar({ level, place, weight, width, restHeight, voiceHeight: { foot, rise }, color }: BarProps) {
  const silent = restHeight + (place % 3);
  const loud = foot + rise * weight;
  const rising = useAnimatedStyle(() => ({ height: silent + (loud - silent) * level.get() }));
  return <Animated.View style={[styles.bar, { width, backgroundColor: color }, rising]} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  bar: { borderRadius: radii.full },
});
