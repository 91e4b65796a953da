import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, radii, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';
import { Icon } from '../Icon';
import { cardFrame } from '../pageStyles';

type ListStatusCardProps = {
  title?: string;
  body?: string;
  icon?: LucideIcon;
  /** Shows a spinner in the icon's place. */
  isLoading?: boolean;
  action?: ReactNode;
};

/** Says in place of a list, or below it, why there is nothing or nothing more. */
export function ListStatusCard({ title, body, icon, isLoading, action }: ListStatusCardProps) {
  return (
    <View style={styles.card}>
      {isLoading ? (
        <ActivityIndicator aria-hidden size="large" color={colors.greenQuiet} />
      ) : (
        icon && (
          <View style={styles.icon}>
            <Icon glyph={icon} size={26} color={colors.greenQuiet} />
          </View>
        )
      )}
      {title ? <Heading style={styles.title}>{title}</Heading> : null}
      {body ? <Text style={styles.body}>{body}</Text> : null}
      {action && <View style={styles.action}>{action}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    alignItems: 'center',
    gap: spacing.group,
    marginHorizontal: spacing.page,
    marginBottom: spacing.page,
    padding: spacing.section,
  },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 56,
    height: 56,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  title: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse, textAlign: 'center' },
  body: { ...typography.label, color: colors.espressoSoft, textAlign: 'center' },
  action: { alignSelf: 'stretch', alignItems: 'center', marginTop: spacing.inline },
});
