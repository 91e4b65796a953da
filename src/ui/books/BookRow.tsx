import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { BookCover, type BookCoverProps } from './BookCover';
import { colors, pressedLooks, spacing, typography } from '../designTokens';

type BookRowProps = Pick<BookCoverProps, 'kind' | 'seed' | 'title' | 'count' | 'countUnit' | 'imageUri'> & {
  accessibilityLabel: string;
  onPress: () => void;
  /** Above the title. */
  overline?: string;
  /** Below the title. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A book in a list: its small cover, its title, and what the list says of it. */
export function BookRow({
  accessibilityLabel,
  onPress,
  overline,
  children,
  style,
  title,
  ...cover
}: BookRowProps) {
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.row, style, pressed && styles.pressed]}
    >
      <BookCover title={title} {...cover} />
      <View style={styles.texts}>
        {overline ? <Text style={styles.overline}>{overline}</Text> : null}
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {children}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: spacing.inline },
  overline: { ...typography.micro, color: colors.greenQuiet, fontWeight: '700' },
  title: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  pressed: pressedLooks.dimmed,
});
