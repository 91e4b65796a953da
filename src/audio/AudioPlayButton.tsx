import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import { ActivityIndicator, Pressable, StyleSheet, type PressableProps } from 'react-native';
import { colors, radii, shadows } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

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
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={isLoading}
      disabled={disabled || isLoading}
      hitSlop={hitSlop}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size },
        elevated && shadows.control,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      {isLoading ? (
        <ActivityIndicator size="small" color={colors.foam} />
      ) : (
        <Icon glyph={isPlaying ? Pause : Play} size={iconSize} color={colors.foam} fill={colors.foam} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.greenQuiet,
  },
  disabled: { opacity: 0.58 },
  pressed: { transform: [{ scale: 0.95 }] },
});
