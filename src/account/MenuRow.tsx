import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

export type MenuEntryProps = {
  onPress: () => void;
  /** Draws a thin line under the row. */
  divided?: boolean;
};

type MenuRowProps = MenuEntryProps & {
  glyph: LucideIcon;
  label: string;
  /** The row leads to another screen. */
  hasChevron?: boolean;
  /** The row leads to something that can't be undone. */
  isDangerous?: boolean;
};

export function MenuRow({
  glyph,
  label,
  onPress,
  divided = false,
  hasChevron = true,
  isDangerous = false,
}: MenuRowProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.square, isDangerous && styles.dangerousSquare]}>
        <Icon glyph={glyph} size={19} color={isDangerous ? colors.danger : colors.greenQuiet} />
      </View>
      <View style={[styles.content, divided && styles.divided]}>
        <Text numberOfLines={1} style={[styles.label, isDangerous && styles.dangerousLabel]}>
          {label}
        </Text>
        {hasChevron && <Icon glyph={ChevronRight} size={18} color={colors.muted} />}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingLeft: spacing.card },
  pressed: pressedLooks.tinted,
  square: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 34,
    height: 34,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  dangerousSquare: { backgroundColor: colors.dangerWash },
  content: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 54,
    paddingRight: spacing.card,
  },
  divided: { borderBottomColor: colors.ceramic, borderBottomWidth: 1 },
  label: { ...typography.cardTitle, flex: 1, color: colors.espresso, fontWeight: '500' },
  dangerousLabel: { color: colors.danger },
});
