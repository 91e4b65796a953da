import { StyleSheet } from 'react-native';

import { colors, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';

/** A gap in a text that was filled rightly or wrongly. */
export const judgedGapLooks = {
  correct: { backgroundColor: colors.greenSoft, borderColor: colors.greenDeep, borderWidth: 2 },
  incorrect: { backgroundColor: '#fbe9e7', borderColor: colors.danger, borderWidth: 2 },
} as const;

/** What the cards of an exercise have in common: what is asked, what is answered, and what came of it. */
export const exerciseStyles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.card, padding: spacing.page },
  /** Names what stands below it. */
  label: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  /** Russian to be read closely. */
  text: { color: colors.espresso, fontSize: 16, fontWeight: '400', lineHeight: 26 },
  score: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '800' },
  /** What is said about it. */
  note: { ...typography.body, color: colors.espresso },
});
