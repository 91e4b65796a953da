import type { LucideIcon } from 'lucide-react-native';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { AppButton } from './AppButton';
import { colors, spacing, typography } from './designTokens';
import { Icon } from './Icon';
import { ListStatusCard } from './ListStatusCard';
import { wideColumn } from './pageStyles';

export type PageStatusProps = {
  title: string;
  body?: string;
  icon?: LucideIcon;
  /** Shows a spinner in the icon's place. */
  isLoading?: boolean;
  /** The way on. */
  action?: ReactNode;
  /** Dark pages have no cards: there it stands in the middle. */
  tone?: 'light' | 'dark';
};

/** What a page says in place of its content: why there is none, and the way on. */
export function PageStatus({ tone = 'light', ...status }: PageStatusProps) {
  return (
    <View aria-live="polite" style={tone === 'dark' ? styles.middle : styles.column}>
      {tone === 'dark' ? <DarkStatus {...status} /> : <ListStatusCard {...status} />}
    </View>
  );
}

function DarkStatus({ title, body, icon, isLoading, action }: Omit<PageStatusProps, 'tone'>) {
  return (
    <>
      {isLoading ? (
        <ActivityIndicator size="large" color={colors.foam} />
      ) : (
        icon && <Icon glyph={icon} size={34} color={colors.foam} />
      )}
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {body ? <Text style={styles.body}>{body}</Text> : null}
      {action && <View style={styles.action}>{action}</View>}
    </>
  );
}

type PageRetryButtonProps = { tone?: 'light' | 'dark'; isBusy?: boolean; onPress: () => unknown };

export function PageRetryButton({ tone, isBusy, onPress }: PageRetryButtonProps) {
  const isDark = tone === 'dark';
  return (
    <AppButton
      label="重试"
      tone={isDark ? 'light' : 'primary'}
      size={isDark ? 'default' : 'compact'}
      loading={isBusy}
      leftIcon={<Icon glyph={RefreshCw} size={17} color={isDark ? colors.greenHouse : colors.foam} />}
      // Without the press event, which a query would take for its options.
      onPress={() => void onPress()}
      style={styles.retry}
    />
  );
}

const styles = StyleSheet.create({
  column: wideColumn,
  middle: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.card,
    padding: spacing.major,
  },
  title: { fontSize: 22, lineHeight: 30, fontWeight: '700', color: colors.foam, textAlign: 'center' },
  body: { ...typography.body, color: colors.whiteSoft, textAlign: 'center' },
  action: { marginTop: spacing.group },
  retry: { alignSelf: 'flex-start' },
});
