/*
 * Shows a title with the number of characters typed and the limit beside it. Counting and judging
 * are left to the caller; here the numbers are only formatted, and coloured as a warning when they
 * are over.
 */
import { StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';

export type CharacterCount = {
  count: number;
  /** 0 for none. */
  limit: number;
  /**
   * Taken as given and not worked out again from the two numbers, so the caller must keep it false
   * where there is no limit.
   */
  isOver: boolean;
};

export function formatCharacters({ count, limit }: CharacterCount): string {
  // 12 of 500 reads "12/500"; with no limit the 0 is falsy and it reads "12/-".
  return `${count}/${limit || '-'}`;
}

/** Heads what is typed below it. */
export function CounterHeader({ title, characters }: { title: string; characters: CharacterCount }) {
  return (
    <View style={styles.header}>
      <Heading style={styles.title}>{title}</Heading>
      <Text style={[styles.count, characters.isOver && styles.over]}>{formatCharacters(characters)}</Text>
    </View>
  );
}

/**
 * Tabular figures are equally wide, so the count doesn't shift sideways while someone types. The
 * warning colour is applied after the count's own style and so replaces its colour.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.group },
  title: { ...typography.label, color: colors.greenHouse, fontWeight: '700' },
  count: {
    ...typography.meta,
    color: colors.greenQuiet,
    fontVariant: ['tabular-nums'],
    fontWeight: '600',
  },
  over: { color: colors.danger },
});
