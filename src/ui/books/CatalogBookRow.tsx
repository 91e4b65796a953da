import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BookRow } from './BookRow';
import { colors, radii, spacing } from '../designTokens';

type CatalogBookRowProps = Omit<ComponentProps<typeof BookRow>, 'style'> & {
  /** Place in the list, counted from 0: the rows of one list form one card. */
  itemIndex: number;
  itemCount: number;
  /** Beside the book: puts it on the learner's own list. */
  action: ReactNode;
};

/** A book in a catalogue, and what can be done with it. */
export function CatalogBookRow({ itemIndex, itemCount, action, ...book }: CatalogBookRowProps) {
  return (
    <View
      style={[styles.row, itemIndex === 0 && styles.firstRow, itemIndex === itemCount - 1 && styles.lastRow]}
    >
      <BookRow {...book} style={styles.book} />
      {action}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    padding: spacing.card,
    backgroundColor: colors.foam,
    borderBottomColor: colors.clayLine,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  firstRow: { borderTopLeftRadius: radii.card, borderTopRightRadius: radii.card },
  lastRow: {
    borderBottomLeftRadius: radii.card,
    borderBottomRightRadius: radii.card,
    borderBottomWidth: 0,
  },
  book: { flex: 1 },
});
