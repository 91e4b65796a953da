import { spacing } from '@/ui/designTokens';

/** Words are studied in a column as wide as a large phone: cards, questions and the buttons below them. */
export const STUDY_COLUMN_WIDTH = 430;

export const studyColumn = {
  width: '100%',
  maxWidth: STUDY_COLUMN_WIDTH + 2 * spacing.page,
  alignSelf: 'center',
  padding: spacing.page,
} as const;
