import { colors, radii, shadows } from '@/ui/designTokens';

/** What all cards of the guide's lists have in common. */
export const cardFrame = {
  borderWidth: 1,
  borderColor: colors.clayLine,
  borderRadius: radii.card,
  backgroundColor: colors.foam,
  ...shadows.card,
} as const;
