import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { colors, radii } from './designTokens';

type ProgressBarProps = { percent: number; height?: number; style?: StyleProp<ViewStyle> };

/** How much is done. The figure beside it says the same in words, so screen readers pass over the bar. */
export function ProgressBar({ percent, height = 6, style }: ProgressBarProps) {
  const width = `${Math.min(100, Math.max(0, percent))}%` as const;
  return (
    <View aria-hidden style={[styles.track, { height }, style]}>
      <View style={[styles.filled, { width }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { overflow: 'hidden', borderRadius: radii.full, backgroundColor: 'rgba(0,117,74,0.12)' },
  filled: { height: '100%', borderRadius: radii.full, backgroundColor: colors.greenQuiet },
});
