import Locate from 'lucide-react-native/icons/locate-fixed';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { colors, radii, shadows } from './designTokens';
import { Icon } from './Icon';

type LocateLessonButtonProps = {
  isVisible: boolean;
  isLocating: boolean;
  disabled?: boolean;
  locate: () => void;
  accessibilityHint: string;
};

/** Floats over a list of lessons; `useLessonLocator` knows what it does. */
export function LocateLessonButton({
  isVisible,
  isLocating,
  disabled = false,
  locate,
  accessibilityHint,
}: LocateLessonButtonProps) {
  if (!isVisible) return null;
  const isDisabled = isLocating || disabled;
  return (
    <Pressable
      role="button"
      aria-label="回到上次进入的组"
      accessibilityHint={accessibilityHint}
      aria-busy={isLocating}
      disabled={isDisabled}
      onPress={locate}
      style={({ pressed }) => [styles.button, isDisabled && styles.disabled, pressed && styles.pressed]}
    >
      {isLocating ? (
        <ActivityIndicator size="small" color={colors.greenQuiet} />
      ) : (
        <Icon glyph={Locate} size={22} color={colors.greenQuiet} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    right: 18,
    bottom: 32,
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    borderWidth: 1,
    ...shadows.control,
  },
  disabled: { opacity: 0.58 },
  pressed: { opacity: 0.88, transform: [{ scale: 0.98 }] },
});
