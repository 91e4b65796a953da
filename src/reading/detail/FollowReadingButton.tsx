/*
 * Draws the button that opens follow-reading. It keeps no state: the caller says whether there is
 * a sentence and whether the player is busy, and a press gets through only if both allow it.
 */
import Mic from 'lucide-react-native/icons/mic';
import { Pressable, StyleSheet, Text } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

type FollowReadingButtonProps = {
  /** Read out while there is nothing to read aloud: what to do first. */
  hint: string;
  /**
   * False also swaps the accessible name for the hint; the visible label stays the same.
   */
  hasTarget: boolean;
  /**
   * Blocks the press for the moment but leaves the accessible name as it is, so a loading track
   * does not bring up the hint.
   */
  disabled: boolean;
  onPress: () => void;
};

/** Stands on the player: the learner reads aloud what is being spoken. */
export function FollowReadingButton({ hint, hasTarget, disabled, onPress }: FollowReadingButtonProps) {
  // Either reason is enough, and both look the same: half opacity and no press.
  const isDisabled = disabled || !hasTarget;
  return (
    <Pressable
      role="button"
      aria-label={hasTarget ? '打开跟读评价' : hint}
      disabled={isDisabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, isDisabled && styles.disabled, pressed && styles.pressed]}
    >
      <Icon glyph={Mic} size={16} color={colors.greenQuiet} />
      <Text style={styles.label}>跟读</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.card,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  disabled: { opacity: 0.5 },
  pressed: pressedLooks.sunk,
  label: { ...typography.label, fontWeight: '700', color: colors.greenQuiet },
});
