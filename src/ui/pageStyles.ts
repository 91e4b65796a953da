import { StyleSheet } from 'react-native';
import { colors, radii, shadows, spacing } from './designTokens';

/** In wide windows a page keeps to one column: for lists and texts this one, for forms and settings the other. */
export const wideColumn = { width: '100%', maxWidth: 720, alignSelf: 'center' } as const;
export const narrowColumn = { width: '100%', maxWidth: 560, alignSelf: 'center' } as const;

/** What cards on a page have in common. */
export const cardFrame = {
  borderWidth: 1,
  borderColor: colors.clayLine,
  borderRadius: radii.card,
  backgroundColor: colors.foam,
  ...shadows.card,
} as const;

export const pageStyles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  /** What a tab's page scrolls: some phones draw the tab bar over its end. */
  tabContent: { paddingBottom: 96 },
  /** Below the top bar: the cards of a form or of settings. */
  form: { ...narrowColumn, gap: spacing.page, padding: spacing.page },
  /** A card for each row of a list. */
  row: {
    ...cardFrame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.group,
    padding: spacing.card,
  },
});
