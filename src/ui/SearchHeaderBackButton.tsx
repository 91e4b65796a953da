import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { Pressable, StyleSheet } from 'react-native';

import { colors, controlSizes, radii } from './designTokens';
import { Icon } from './Icon';
import { useGoBack } from './useGoBack';

/** Stands left of the search in a `CatalogFilterPanel`. */
export function SearchHeaderBackButton({ onPress }: { onPress?: () => void }) {
  const goBack = useGoBack();
  return (
    <Pressable
      role="button"
      aria-label="返回"
      hitSlop={{ left: 8 }}
      onPress={onPress ?? goBack}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Icon glyph={ChevronLeft} size={22} color={colors.greenHouse} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: controlSizes.primary,
    borderRadius: radii.full,
  },
  pressed: { opacity: 0.88, transform: [{ scale: 0.98 }] },
});
