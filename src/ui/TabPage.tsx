import type { LucideIcon } from 'lucide-react-native';
import { type PropsWithChildren, type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PlatformStatusBar } from '@/platform/statusBar';
import { colors, spacing, typography } from './designTokens';
import { Heading } from './text/Heading';
import { Icon } from './Icon';
import { ListRefreshControl } from './lists/ListRefreshControl';
import { pageStyles, wideColumn } from './pageStyles';

type TabPageProps = PropsWithChildren<{
  icon: LucideIcon;
  title: string;
  /** At the end of the title's line. */
  rightAccessory?: ReactNode;
  /** Asks for everything on the page again; what it returns is awaited. */
  onRefresh?: () => Promise<unknown>;
}>;

/** The page of a tab that shows what the learner has chosen to study. */
export function TabPage({ icon, title, rightAccessory, onRefresh, children }: TabPageProps) {
  const { top } = useSafeAreaInsets();
  const [isRefreshing, setIsRefreshing] = useState(false);

  function refresh() {
    if (isRefreshing) return;
    const showEnd = () => setIsRefreshing(false);
    setIsRefreshing(true);
    onRefresh?.().then(showEnd, showEnd);
  }

  return (
    <ScrollView
      style={pageStyles.page}
      contentContainerStyle={[pageStyles.tabContent, styles.content, { paddingTop: top + spacing.group }]}
      refreshControl={
        onRefresh && (
          <ListRefreshControl
            refreshing={isRefreshing}
            onRefresh={refresh}
            colors={[colors.greenQuiet]}
            tintColor={colors.greenQuiet}
          />
        )
      }
    >
      <PlatformStatusBar style="dark" />
      <View style={styles.heading}>
        <Icon glyph={icon} size={20} color={colors.greenQuiet} />
        <Heading level={1} style={styles.title}>
          {title}
        </Heading>
        {rightAccessory}
      </View>
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, flexGrow: 1, gap: spacing.card },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 44,
    paddingHorizontal: spacing.page,
  },
  title: { ...typography.pageTitle, flex: 1, color: colors.greenHouse, fontWeight: 'bold' },
});
