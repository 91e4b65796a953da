/*
 * Gives the player's icon buttons one soft look and two visible states: open, by another icon
 * colour and `aria-expanded`, and disabled, by half opacity.
 */
import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { colors } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';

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

/**
 * `isExpanded` has no default: for a button that opens nothing, `aria-expanded` stays undefined,
 * and the icon has the colour of a closed one.
 */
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
    <IconButton
      look="soft"
      size={size}
      glyph={glyph}
      icon={{ size: iconSize, color: isExpanded ? colors.greenQuiet : colors.greenHouse }}
      label={label}
      aria-expanded={isExpanded}
      disabled={disabled}
      hitSlop={6}
      style={disabled && styles.disabled}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.5 } });
