import { StyleSheet, Text, View } from 'react-native';

import { colors, radii, shadows, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';

type LessonListHeaderProps = { overline: string; title: string; summary: string };

/** What a list of lessons belongs to, and how far the learner is in it. */
export function LessonListHeader({ overline, title, summary }: LessonListHeaderProps) {
  return (
    <View style={styles.card}>
      <Text style={styles.overline}>{overline}</Text>
      <Heading numberOfLines={2} style={styles.title}>
        {title}
      </Heading>
      <Text style={styles.summary}>{summary}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.inline,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.page,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.card,
    ...shadows.card,
  },
  overline: { ...typography.label, color: colors.gold, fontWeight: '700' },
  title: { ...typography.sectionTitle, color: colors.foam, fontWeight: '700' },
  summary: { ...typography.label, color: colors.whiteSoft, fontVariant: ['tabular-nums'] },
});
