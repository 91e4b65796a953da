import type { LucideIcon } from 'lucide-react-native';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from './designTokens';
import { Icon } from './Icon';
import { cardFrame } from './pageStyles';

type ListStatusCardProps = {
  title?: string;
  body?: string;
  icon?: LucideIcon;
  /** Shows a spinner in the icon's place. */
  isLoading?: boolean;
  action?: ReactNode;
};

/** Says in place of a list, or below it, why there is nothing or nothing more. */
export function ListStatusCard({ title, body, icon, isLoading, action }: ListStatusCardProps) {
  return (
    <View style={styles.card}>
      {title ? (
        <View style={styles.head}>
          {isLoading ? (
            <ActivityIndicator size="small" color={colors.greenQuiet} />
          ) : (
            icon && <Icon glyph={icon} size={20} color={colors.greenQuiet} />
          )}
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
        </View>
      ) : null}
      {body ? <Text style={styles.body}>{body}</Text> : null}
      {action}
    </View>
  );
}

export function RetryButton({ onPress }: { onPress: () => unknown }) {
  return (
    <Pressable
      role="button"
      hitSlop={{ top: 2, bottom: 2 }}
      // Without the press event, which a query would take for its options.
      onPress={() => onPress()}
      style={({ pressed }) => [styles.retry, pressed && styles.pressed]}
    >
      <Icon glyph={RefreshCw} size={17} color={colors.foam} />
      <Text style={styles.retryLabel}>重试</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.group,
    marginHorizontal: spacing.page,
    marginVertical: spacing.section,
    padding: spacing.card,
    ...cardFrame,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  title: { ...typography.cardTitle, flexShrink: 1, fontWeight: '600', color: colors.greenHouse },
  body: { ...typography.meta, color: colors.espressoSoft },
  retry: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 8,
    minHeight: 40,
    paddingHorizontal: 14,
    borderRadius: radii.control,
    backgroundColor: colors.greenQuiet,
  },
  retryLabel: { ...typography.label, fontWeight: '600', color: colors.foam },
  pressed: { opacity: 0.88, transform: [{ scale: 0.98 }] },
});
