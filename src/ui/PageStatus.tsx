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
  tone?: PageStatusTone;
};

/** A card at the top; or in the middle, without one, of a dark page or of a light ("plain") one. */
type PageStatusTone = 'light' | 'dark' | 'plain';

/** What a page says in place of its content: why there is none, and the way on. */
export function PageStatus({ tone = 'light', ...status }: PageStatusProps) {
  return (
    <View aria-live="polite" style={tone === 'light' ? styles.column : styles.middle}>
      {tone === 'light' ? (
        <ListStatusCard {...status} />
      ) : (
        <CentredStatus {...status} {...CENTRED_COLORS[tone]} />
      )}
    </View>
  );
}

const CENTRED_COLORS = {
  dark: { iconColor: colors.foam, titleColor: colors.foam, bodyColor: colors.whiteSoft },
  plain: { iconColor: colors.greenQuiet, titleColor: colors.greenHouse, bodyColor: colors.espressoSoft },
};

type CentredStatusProps = Omit<PageStatusProps, 'tone'> &
  (typeof CENTRED_COLORS)[keyof typeof CENTRED_COLORS];

function CentredStatus({
  title,
  body,
  icon,
  isLoading,
  action,
  iconColor,
  titleColor,
  bodyColor,
}: CentredStatusProps) {
  return (
    <>
      {isLoading ? (
        <ActivityIndicator size="large" color={iconColor} />
      ) : (
        icon && <Icon glyph={icon} size={34} color={iconColor} />
      )}
      <Text role="heading" style={[styles.title, { color: titleColor }]}>
        {title}
      </Text>
      {body ? <Text style={[styles.body, { color: bodyColor }]}>{body}</Text> : null}
      {action && <View style={styles.action}>{action}</View>}
    </>
  );
}

type PageRetryButtonProps = { tone?: PageStatusTone; isBusy?: boolean; onPress: () => unknown };

export function PageRetryButton({ tone = 'light', isBusy, onPress }: PageRetryButtonProps) {
  const isDark = tone === 'dark';
  return (
    <AppButton
      label="重试"
      tone={isDark ? 'light' : 'primary'}
      size={tone === 'light' ? 'compact' : 'default'}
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
  title: { fontSize: 22, lineHeight: 30, fontWeight: '700', textAlign: 'center' },
  body: { ...typography.body, textAlign: 'center' },
  action: { marginTop: spacing.group },
  retry: { alignSelf: 'flex-start' },
});
