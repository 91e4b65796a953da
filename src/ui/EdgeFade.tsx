import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { colors } from './designTokens';

type EdgeFadeProps = {
  edge: 'top' | 'bottom';
  /** From the edge to the far side of what floats there. */
  height: number;
  /** How much of the page a bar covers at this edge. */
  offset?: number;
};

/** Two thirds of it lie beyond what floats. */
const SOFTNESS = 48;
const CLEAR = 'rgba(242,240,235,0)';

/** Lets a page end softly behind buttons that float over it: no half line looks out between them and the edge. */
export function EdgeFade({ edge, height, offset = 0 }: EdgeFadeProps) {
  const wholeHeight = height + (SOFTNESS * 2) / 3;
  const softShare = SOFTNESS / wholeHeight;
  return (
    <View style={[styles.fade, { height: wholeHeight, [edge]: offset }]}>
      <LinearGradient
        colors={edge === 'top' ? [colors.cream, CLEAR] : [CLEAR, colors.cream]}
        locations={edge === 'top' ? [1 - softShare, 1] : [0, softShare]}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', right: 0, left: 0, pointerEvents: 'none' },
});
