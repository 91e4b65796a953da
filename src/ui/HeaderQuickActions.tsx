import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { colors, controlSizes, radii, spacing, typography } from './designTokens';

export type HeaderQuickAction = {
  key: string;
  /** 17 points. */
  icon: ReactNode;
  label: string;
  /** Read out in place of the label. */
  accessibilityLabel?: string;
  onPress: () => void;
};

/** In a narrower window, the labels would leave no room for the title beside them. */
const MIN_WIDTH_FOR_LABELS = 360;

/** Typically "收藏" and "历史", on the right of a catalogue's header. */
export function HeaderQuickActions({ actions }: { actions: HeaderQuickAction[] }) {
  const { width, fontScale } = useWindowDimensions();
  const showsLabels = width / fontScale >= MIN_WIDTH_FOR_LABELS;
  return (
    <View style={styles.row}>
      {actions.map(({ key, icon, label, accessibilityLabel = label, onPress }) => (
        <Pressable
          key={key}
          role="button"
          aria-label={accessibilityLabel}
          onPress={onPress}
          style={({ pressed }) => [styles.action, pressed && styles.pressed]}
        >
          {icon}
          {showsLabels && (
            <Text numberOfLines={1} style={styles.label}>
              {label}
            </Text>
          )}
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexShrink: 0 },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.inline,
    minWidth: controlSizes.primary,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.inline,
    borderRadius: radii.full,
  },
  pressed: { backgroundColor: 'rgba(0,0,0,0.04)', transform: [{ scale: 0.98 }] },
  label: { ...typography.label, color: colors.greenHouse, fontWeight: '600' },
});
