import Copy from 'lucide-react-native/icons/copy';
import CopyCheck from 'lucide-react-native/icons/copy-check';
import { Pressable, StyleSheet } from 'react-native';

import { colors, controlSizes, radii } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { useCopiedMark } from '@/ui/useCopiedMark';

const COPIED_MS = 1_200;

export function CopyButton({ accessibilityLabel, value }: { accessibilityLabel: string; value: string }) {
  const { isCopied, copy } = useCopiedMark(value, COPIED_MS);
  return (
    <Pressable
      role="button"
      aria-label={`${accessibilityLabel}${isCopied ? '成功' : ''}`}
      disabled={!value}
      onPress={copy}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, !value && styles.disabled]}
    >
      <Icon
        glyph={isCopied ? CopyCheck : Copy}
        size={20}
        color={isCopied ? colors.greenHouse : colors.greenQuiet}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    borderRadius: radii.full,
  },
  pressed: { backgroundColor: colors.greenMist, transform: [{ scale: 0.96 }] },
  disabled: { opacity: 0.4 },
});
