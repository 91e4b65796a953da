import type { LucideIcon } from 'lucide-react-native';
import type { PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from './designTokens';
import { Heading } from './Heading';
import { Icon } from './Icon';
import { cardFrame } from './pageStyles';

type EmptyCardProps = PropsWithChildren<{ icon: LucideIcon; title: string; body: string }>;

/** Invites to begin, where a tab will show what the learner has chosen. Its children are the way there. */
export function EmptyCard({ icon, title, body, children }: EmptyCardProps) {
  return (
    <View style={styles.card}>
      <View style={styles.icon}>
        <Icon glyph={icon} size={30} color={colors.greenQuiet} />
      </View>
      <Heading style={styles.title}>{title}</Heading>
      <Text style={styles.body}>{body}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    paddingHorizontal: spacing.section,
    paddingVertical: 32,
  },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  body: {
    ...typography.body,
    paddingBottom: spacing.group,
    color: colors.espressoSoft,
    textAlign: 'center',
  },
});
