import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

/** Without a count, nobody knows it yet. */
type WrongBookHeaderEntryProps = { count?: number; onPress: () => void };

/** Leads to everything that was answered wrong, and says how much that is. */
export function WrongBookHeaderEntry({ count, onPress }: WrongBookHeaderEntryProps) {
  return (
    <Pressable
      role="button"
      aria-label={count === undefined ? '我的错题本' : `我的错题本，${count} 组内容`}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
    >
      <Icon glyph={NotebookPen} size={16} color={colors.greenHouse} />
      <Text numberOfLines={1} style={styles.label}>
        我的错题本
      </Text>
      <View style={styles.badge}>
        <Text style={styles.count}>{count}</Text>
      </View>
    </Pressable>
  );
}

const BADGE_SIZE = 24;

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: 6,
    minHeight: controlSizes.secondary,
    paddingLeft: spacing.card,
    paddingRight: spacing.group,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    borderWidth: 1,
  },
  label: { ...typography.label, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: BADGE_SIZE,
    minHeight: BADGE_SIZE,
    paddingHorizontal: 6,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  count: { ...typography.micro, color: colors.greenDeep, fontVariant: ['tabular-nums'], fontWeight: '700' },
  pressed: pressedLooks.dimmed,
});
