/*
 * Draws a round, filled button that shows a play or a pause glyph. It keeps no state: the caller
 * owns playback, passes it in and is told of presses.
 */
import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import { type PressableProps, StyleSheet } from 'react-native';
import { colors, shadows } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';

type AudioPlayButtonProps = {
  onPress: () => void;
  /** Says what is heard, in place of what a press does. */
  label?: string;
  isPlaying?: boolean;
  /** It takes no presses, without looking disabled. */
  isLoading?: boolean;
  disabled?: boolean;
  /** Casts a shadow. */
  elevated?: boolean;
  hitSlop?: PressableProps['hitSlop'];
  /** The diameter. */
  size?: number;
  iconSize?: number;
};

/**
 * Loading outranks playing in the default label, but not in the glyph: with both set, the label
 * reads 正在加载 while Pause is drawn. A label from the caller replaces all three texts.
 */
export function AudioPlayButton({
  onPress,
  isPlaying = false,
  isLoading = false,
  disabled = false,
  elevated = false,
  hitSlop,
  size = 54,
  iconSize = 24,
  label = isLoading ? '正在加载' : isPlaying ? '暂停' : '播放',
}: AudioPlayButtonProps) {
  return (
    <IconButton
      look="filled"
      size={size}
      glyph={isPlaying ? Pause : Play}
      icon={{ size: iconSize, fill: colors.foam }}
      label={label}
      isBusy={isLoading}
      disabled={disabled}
      hitSlop={hitSlop}
      style={[elevated && shadows.control, disabled && styles.disabled]}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.58 } });
