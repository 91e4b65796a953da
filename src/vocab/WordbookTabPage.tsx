/*
 * Lays out a scrolling page with an icon, a heading and whatever children it is given, and adds
 * pull-to-refresh when the caller passes onRefresh. A pull runs refresh, which turns isRefreshing
 * on, calls the caller and turns it off once the returned promise settles. The spinner therefore
 * follows the caller's promise, and the page holds no data of its own.
 */
import BookMarked from 'lucide-react-native/icons/book-marked';
import { type PropsWithChildren, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { ListRefreshControl } from '@/ui/ListRefreshControl';
import { wideColumn } from '@/ui/pageStyles';

type WordbookTabPageProps = PropsWithChildren<{
  title: string;
  /** Asks for everything on the page again; what it returns is awaited. */
  onRefresh?: () => Promise<unknown>;
}>;

export function WordbookTabPage({ title, onRefresh, children }: WordbookTabPageProps) {
  const { top } = useSafeAreaInsets();
  const [isRefreshing, setIsRefreshing] = useState(false);

  function refresh() {
    // A second pull while the first is still pending is dropped, so the caller isn't asked twice
    // and an earlier answer can't end a later spinner.
    if (isRefreshing) return;
    const showEnd = () => setIsRefreshing(false);
    setIsRefreshing(true);
    // Both outcomes run showEnd: a rejected refresh also stops the spinner and leaves no unhandled
    // rejection. Its error goes no further than this, so showing it is up to the caller.
    onRefresh?.().then(showEnd, showEnd);
  }

  return (
    <ScrollView
      style={styles.page}
      contentContainerStyle={[styles.content, { paddingTop: top + spacing.group }]}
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
      <View style={styles.heading}>
        <Icon glyph={BookMarked} size={20} color={colors.greenQuiet} />
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      </View>
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  // Some phones draw the tab bar over the page.
  content: { ...wideColumn, gap: spacing.card, paddingBottom: 96 },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 44,
    paddingHorizontal: spacing.page,
  },
  title: { ...typography.pageTitle, color: colors.greenHouse, fontWeight: 'bold' },
});
