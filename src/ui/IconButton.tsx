import type { LucideIcon } from 'lucide-react-native';
import type { ComponentProps } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';

import { describeSelection } from './describeSelection';
import { controlSizes, iconButtonLooks, pressedLooks, radii } from './designTokens';
import { Icon } from './Icon';

type IconButtonProps = Pick<PressableProps, 'hitSlop' | 'accessibilityHint' | 'aria-expanded'> & {
  glyph: LucideIcon;
  /** All that a screen reader has of it. */
  label: string;
  look?: keyof typeof iconButtonLooks;
  /** The diameter. A smaller button takes touches beside it, too. */
  size?: number;
  /** How the glyph is drawn, where that isn't left to the look. */
  icon?: Omit<ComponentProps<typeof Icon>, 'glyph'>;
  /** Shows a spinner, and as a rule takes no presses. */
  isBusy?: boolean;
  /** They stop what it waits for, or show it. */
  isPressableWhileBusy?: boolean;
  /** For a button that stands for something: tells screen readers whether it is so, as its look does others. */
  isActive?: boolean;
  disabled?: boolean;
  /** Where it stands, and what only this one has. */
  style?: StyleProp<ViewStyle>;
  pressedLook?: ViewStyle;
  onPress?: () => void;
};

/** A round button that holds an icon alone. */
export function IconButton({
  glyph,
  label,
  look = 'bare',
  size = controlSizes.primary,
  icon,
  isBusy = false,
  isPressableWhileBusy = false,
  isActive,
  disabled = false,
  hitSlop = Math.max(0, (controlSizes.primary - size) / 2),
  style,
  pressedLook = pressedLooks.shrunk,
  onPress,
  ...described
}: IconButtonProps) {
  const { ground, icon: lookColor } = iconButtonLooks[look];
  const color = icon?.color ?? lookColor;
  return (
    <Pressable
      {...described}
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      {...(isActive !== undefined && describeSelection(isActive))}
      disabled={disabled || (isBusy && !isPressableWhileBusy)}
      hitSlop={hitSlop}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { width: size, height: size },
        ground,
        disabled && styles.disabled,
        style,
        pressed && pressedLook,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <Icon glyph={glyph} size={20} fill={look === 'marked' ? color : 'none'} {...icon} color={color} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderRadius: radii.full },
  disabled: { opacity: 0.4 },
});
