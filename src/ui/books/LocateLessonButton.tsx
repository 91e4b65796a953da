import Locate from 'lucide-react-native/icons/locate-fixed';
import { StyleSheet } from 'react-native';

import { pressedLooks, shadows } from '../designTokens';
import { IconButton } from '../IconButton';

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
  return (
    <IconButton
      look="outlined"
      size={48}
      glyph={Locate}
      icon={{ size: 22 }}
      label="回到上次进入的组"
      accessibilityHint={accessibilityHint}
      isBusy={isLocating}
      disabled={disabled}
      style={styles.button}
      pressedLook={pressedLooks.dimmed}
      onPress={locate}
    />
  );
}

const styles = StyleSheet.create({
  button: { position: 'absolute', right: 18, bottom: 32, ...shadows.control },
});
