import { StyleSheet } from 'react-native';
import { colors, radii, shadows, spacing } from '@/ui/designTokens';

/** Pages in one column, which stays narrow in a wide window. */
export const pageStyles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  /** Cards of several kinds. */
  content: {
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    gap: spacing.page,
    padding: spacing.page,
  },
  /** A list, with a card for each row. */
  list: { width: '100%', maxWidth: 720, alignSelf: 'center', paddingTop: spacing.page },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.group,
    padding: spacing.card,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    backgroundColor: colors.foam,
    ...shadows.card,
  },
});
