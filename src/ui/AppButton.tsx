import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from './designTokens';
import { FittedText } from './text/FittedText';
import { resolveAppButtonState } from './resolveAppButtonState';

const TRANSLUCENT_WHITE = 'rgba(255,255,255,0.9)';

const TONES = {
  primary: { fill: colors.greenQuiet, border: colors.greenQuiet, label: colors.foam },
  secondary: { fill: colors.greenMist, border: colors.greenMist, label: colors.greenHouse },
  outline: { fill: 'transparent', border: colors.greenQuiet, label: colors.greenQuiet },
  light: { fill: TRANSLUCENT_WHITE, border: TRANSLUCENT_WHITE, label: colors.greenHouse },
  gold: { fill: colors.gold, border: colors.gold, label: colors.greenHouse },
  danger: { fill: colors.danger, border: colors.danger, label: colors.foam },
} as const;

export type AppButtonTone = keyof typeof TONES;

export type AppButtonProps = {
  label: string;
  onPress?: () => void;
  tone?: AppButtonTone;
  size?: 'default' | 'compact';
  disabled?: boolean;
  /** Busy: takes no presses and shows a spinner in place of the left icon. */
  loading?: boolean;
  loadingLabel?: string;
  leftIcon?: ReactNode;
  rightIcon?: ReactNode;
  /** Takes an equal share of its row. */
  flex?: boolean;
  fullWidth?: boolean;
  adjustLabelToFit?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

export function AppButton({
  label,
  onPress,
  tone = 'primary',
  size = 'default',
  disabled = false,
  loading = false,
  loadingLabel,
  leftIcon,
  rightIcon,
  flex = false,
  fullWidth = false,
  adjustLabelToFit = true,
  accessibilityLabel,
  style,
  textStyle,
}: AppButtonProps) {
  const state = resolveAppButtonState({ disabled, label, loading, loadingLabel });
  const { fill, border, label: labelColor } = TONES[tone];

  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel ?? state.label}
      aria-busy={state.accessibilityState.busy}
      aria-disabled={state.accessibilityState.disabled}
      disabled={state.disabled}
      hitSlop={size === 'compact' ? { top: 2, bottom: 2 } : undefined}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        styles[size],
        { backgroundColor: fill, borderColor: border },
        flex && styles.flex,
        fullWidth && styles.fullWidth,
        state.disabled && styles.disabled,
        pressed && !state.disabled && styles.pressed,
        style,
      ]}
    >
      {loading ? <ActivityIndicator aria-hidden size="small" color={labelColor} /> : leftIcon}
      <FittedText
        minimumFontScale={adjustLabelToFit ? 0.86 : 1}
        style={[
          styles.label,
          size === 'compact' ? typography.label : typography.body,
          { color: labelColor },
          textStyle,
        ]}
      >
        {state.label}
      </FittedText>
      {rightIcon}
    </Pressable>
  );
}

// Heights are minimums: a large system font may need more.
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    borderWidth: 1,
  },
  default: { minHeight: controlSizes.primary, borderRadius: radii.card, paddingHorizontal: 16 },
  compact: { minHeight: controlSizes.secondary, borderRadius: radii.control, paddingHorizontal: 14 },
  flex: { flex: 1 },
  fullWidth: { alignSelf: 'stretch' },
  disabled: { opacity: 0.58 },
  pressed: pressedLooks.sunk,
  label: { flexShrink: 1, fontWeight: '600', textAlign: 'center' },
});
