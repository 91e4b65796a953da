import { StyleSheet } from 'react-native';
import { colors, spacing } from '@/ui/designTokens';

/** A page of cards in one column, which stays narrow in a wide window. */
export const pageStyles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  content: {
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    gap: spacing.page,
    padding: spacing.page,
  },
});
