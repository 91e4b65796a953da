import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';

const ON_PICTURE = 'rgba(20,24,22,0.62)';

const TONES = {
  primary: { fill: colors.greenQuiet, border: colors.greenQuiet, label: colors.foam },
  secondary: { fill: colors.foam, border: colors.foam, label: colors.greenHouse },
  outline: { fill: 'transparent', border: 'rgba(255,255,255,0.4)', label: colors.foam },
};

type ActionButtonProps = {
  label: string;
  /** Read out in place of the label. */
  accessibilityLabel?: string;
  tone?: keyof typeof TONES;
  icon?: LucideIcon;
  /** Its share of a row. */
  flex?: number;
  isBusy?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/** A pill over a picture. */
export function ActionButton({
  label,
  accessibilityLabel = label,
  tone = 'primary',
  icon,
  flex,
  isBusy,
  disabled,
  onPress,
}: ActionButtonProps) {
  const { fill, border, label: color } = TONES[tone];
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.pill,
        { backgroundColor: fill, borderColor: border },
        flex !== undefined && { flex, paddingHorizontal: spacing.card },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        icon && <Icon glyph={icon} size={18} color={color} />
      )}
      <FittedText maxFontSizeMultiplier={1.4} minimumFontScale={0.8} style={[styles.pillText, { color }]}>
        {label}
      </FittedText>
    </Pressable>
  );
}

type RoundIconButtonProps = {
  glyph: LucideIcon;
  accessibilityLabel: string;
  /** Beside the icon. */
  label?: string;
  disabled?: boolean;
  onPress: () => void;
};

export function RoundIconButton({
  glyph,
  accessibilityLabel,
  label,
  disabled,
  onPress,
}: RoundIconButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.round,
        label !== undefined && styles.labelled,
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      <Icon glyph={glyph} size={21} color={colors.foam} />
      {label !== undefined && (
        <Text maxFontSizeMultiplier={1.4} style={styles.roundText}>
          {label}
        </Text>
      )}
    </Pressable>
  );
}

/** What went wrong, readable over any picture. */
export function PictureMessage({ text }: { text?: string }) {
  if (!text) return null;
  return (
    <View role="alert" style={styles.message}>
      <Text style={styles.messageText}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.group,
    minHeight: 50,
    paddingHorizontal: spacing.major,
    borderRadius: radii.full,
    borderWidth: 1,
  },
  pillText: { ...typography.cardTitle, flexShrink: 1, fontWeight: '700' },
  pressed: pressedLooks.dimmed,
  disabled: { opacity: 0.5 },
  round: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: controlSizes.primary,
    minHeight: controlSizes.primary,
    backgroundColor: ON_PICTURE,
    borderRadius: radii.full,
  },
  labelled: { paddingHorizontal: spacing.page },
  roundText: { ...typography.body, color: colors.foam, fontWeight: '600' },
  message: {
    alignSelf: 'center',
    maxWidth: 480,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.card,
    backgroundColor: 'rgba(20,24,22,0.82)',
    borderRadius: radii.card,
  },
  messageText: { ...typography.body, color: colors.foam, textAlign: 'center' },
});
