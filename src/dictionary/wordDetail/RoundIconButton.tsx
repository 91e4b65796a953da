import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { describeSelection } from '@/ui/describeSelection';
import { colors, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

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
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      {...(isActive !== undefined && describeSelection(isActive))}
      disabled={isDisabled}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        isActive && styles.active,
        isDisabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.greenQuiet} />
      ) : (
        <Icon glyph={glyph} size={iconSize} color={isActive ? colors.greenHouse : colors.greenQuiet} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
  },
  active: { borderColor: colors.greenSoft, backgroundColor: colors.greenMist },
  disabled: { opacity: 0.72 },
  pressed: { opacity: 0.88, transform: [{ scale: 0.98 }] },
});
