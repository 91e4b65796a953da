import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type PinnedButtonProps = {
  label: string;
  icon?: LucideIcon;
  isBusy?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/** What lies below must not shine through it, so it greys where other buttons fade. */
export function PinnedButton({ label, icon, isBusy, disabled, onPress }: PinnedButtonProps) {
  const isGrey = disabled && !isBusy;
  const color = isGrey ? colors.espressoSoft : colors.foam;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      disabled={disabled || isBusy}
      onPress={onPress}
      style={({ pressed }) => [styles.button, isGrey && styles.grey, pressed && styles.pressed]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        icon && <Icon glyph={icon} size={19} color={color} />
      )}
      <Text style={[styles.label, { color }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    minHeight: 52,
    paddingHorizontal: spacing.major,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.full,
  },
  grey: { backgroundColor: colors.ceramic },
  pressed: pressedLooks.sunk,
  label: { ...typography.topBar, fontWeight: '700' },
});
