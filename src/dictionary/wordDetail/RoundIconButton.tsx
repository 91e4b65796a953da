import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';

import { pressedLooks } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';

type RoundIconButtonProps = {
  label: string;
  glyph: LucideIcon;
  iconSize: number;
  /** For buttons that stand for something: whether it is so, or happens just now. */
  isActive?: boolean;
  /** Takes no presses and shows a spinner. */
  isBusy?: boolean;
  onPress?: () => void;
};

export function RoundIconButton({
  label,
  glyph,
  iconSize,
  isActive,
  isBusy = false,
  onPress,
}: RoundIconButtonProps) {
  const isDisabled = isBusy || !onPress;
  return (
    <IconButton
      look={isActive ? 'chosen' : 'outlined'}
      size={36}
      glyph={glyph}
      icon={{ size: iconSize }}
      label={label}
      isBusy={isBusy}
      isActive={isActive}
      disabled={isDisabled}
      style={isDisabled && styles.disabled}
      pressedLook={pressedLooks.dimmed}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.72 } });
