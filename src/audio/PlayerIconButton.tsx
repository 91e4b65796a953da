import type { LucideIcon } from 'lucide-react-native';
import { Pressable, StyleSheet } from 'react-native';
import { colors, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type PlayerIconButtonProps = {
  glyph: LucideIcon;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** What it opens is open. */
  isExpanded?: boolean;
  size?: number;
  iconSize?: number;
};

export function PlayerIconButton({
  glyph,
  label,
  onPress,
  disabled = false,
  isExpanded,
  size = 40,
  iconSize = 20,
}: PlayerIconButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-expanded={isExpanded}
      disabled={disabled}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size },
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <Icon glyph={glyph} size={iconSize} color={isExpanded ? colors.greenQuiet : colors.greenHouse} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  disabled: { opacity: 0.5 },
  pressed: { transform: [{ scale: 0.95 }] },
});
