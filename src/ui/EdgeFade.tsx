import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';
import { colors } from './designTokens';

type EdgeFadeProps = {
  edge: 'top' | 'bottom';
  /** From the edge to the far side of what floats there. */
  height: number;
  /** How much of the page a bar covers at this edge. */
  offset?: number;
};

const SOFTNESS = 32;
const CLEAR = 'rgba(242,240,235,0)';

/** Lets a page end softly behind buttons that float over it: no half line looks out between them and the edge. */
export function EdgeFade({ edge, height, offset = 0 }: EdgeFadeProps) {
  return (
    <LinearGradient
      colors={edge === 'top' ? [colors.cream, CLEAR] : [CLEAR, colors.cream]}
      locations={edge === 'top' ? [0.4, 1] : [0, 0.6]}
      style={[styles.fade, { height: height + SOFTNESS, [edge]: offset }]}
    />
  );
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', right: 0, left: 0, pointerEvents: 'none' },
});
