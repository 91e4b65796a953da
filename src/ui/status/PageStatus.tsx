import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '../designTokens';
import { Heading } from '../text/Heading';
import { Icon } from '../Icon';
import { ListStatusCard } from '../lists/ListStatusCard';
import { wideColumn } from '../pageStyles';
import { useServerSilence } from './useServerSilence';

export type PageStatusProps = {
  title?: string;
  body?: string;
  icon?: LucideIcon;
  /** Shows a spinner in the icon's place. A wait for a server that keeps silent says that instead. */
  isLoading?: boolean;
  /** The way on. */
  action?: ReactNode;
  /** Dark pages have no cards. */
  tone?: 'light' | 'dark';
};

/** What a page says in place of its content: why there is none, and the way on. */
export function PageStatus({ tone = 'light', ...given }: PageStatusProps) {
  const serverSilence = useServerSilence();
  const status = given.isLoading && serverSilence ? serverSilence : given;
  return (
    <View aria-live="polite" style={[styles.place, tone === 'dark' && styles.darkPlace]}>
      {tone === 'dark' ? <DarkStatus {...status} /> : <ListStatusCard {...status} />}
    </View>
  );
}

function DarkStatus({ title, body, icon, isLoading, action }: Omit<PageStatusProps, 'tone'>) {
  return (
    <>
      {isLoading ? (
        <ActivityIndicator aria-hidden size="large" color={colors.foam} />
      ) : (
        icon && <Icon glyph={icon} size={34} color={colors.foam} />
      )}
      <Heading style={styles.title}>{title}</Heading>
      {body ? <Text style={styles.body}>{body}</Text> : null}
      {action && <View style={styles.action}>{action}</View>}
    </>
  );
}

const styles = StyleSheet.create({
  place: { ...wideColumn, flexGrow: 1, justifyContent: 'center', paddingTop: spacing.page },
  darkPlace: { alignItems: 'center', gap: spacing.card, padding: spacing.major },
  title: { fontSize: 22, lineHeight: 30, fontWeight: '700', color: colors.foam, textAlign: 'center' },
  body: { ...typography.body, color: colors.whiteSoft, textAlign: 'center' },
  action: { marginTop: spacing.group },
});
