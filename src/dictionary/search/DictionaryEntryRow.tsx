import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type PressableProps } from 'react-native';
import { colors, pressedLooks, spacing, typography } from '@/ui/designTokens';

type DictionaryEntryRowProps = Pick<PressableProps, 'onPress' | 'onFocus' | 'onBlur'> & {
  title: string;
  /** Small, beside the title. */
  label?: string;
  subtitle?: string;
  /** For title and subtitle alike. */
  numberOfLines?: number;
  /** Read out in place of the texts. */
  ariaLabel?: string;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** The first of its list: nothing to be divided from. */
  isFirst: boolean;
};

/** Something that can be opened from a list of look-ups. */
export function DictionaryEntryRow({
  title,
  label,
  subtitle,
  numberOfLines = 1,
  ariaLabel,
  leading,
  trailing,
  isFirst,
  ...events
}: DictionaryEntryRowProps) {
  return (
    <Pressable
      role="button"
      aria-label={ariaLabel}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      {...events}
    >
      {leading}
      <View style={[styles.content, !isFirst && styles.divided]}>
        <View style={styles.texts}>
          <View style={styles.titleLine}>
            <Text numberOfLines={numberOfLines} style={styles.title}>
              {title}
            </Text>
            {label ? <Text style={styles.label}>{label}</Text> : null}
          </View>
          {subtitle ? (
            <Text numberOfLines={numberOfLines} style={styles.subtitle}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {trailing}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card, paddingLeft: spacing.page },
  pressed: pressedLooks.tinted,
  content: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 52,
    paddingVertical: 10,
    paddingRight: spacing.page,
  },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  texts: { flex: 1, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.group },
  title: { ...typography.sectionTitle, flexShrink: 1, fontWeight: '600', color: colors.greenDeep },
  label: { ...typography.meta, flexShrink: 0, color: colors.espressoSoft },
  subtitle: { ...typography.body, color: colors.espressoSoft },
});
