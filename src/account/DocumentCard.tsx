import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { spacing } from '@/ui/designTokens';
import { cardFrame, wideColumn } from '@/ui/pageStyles';

/** A long text on a card, which scrolls. */
export function DocumentCard({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView
      tabIndex={0}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.major }]}
    >
      <View style={styles.card}>{children}</View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.page },
  card: {
    ...cardFrame,
    ...wideColumn,
    gap: spacing.group,
    padding: spacing.page,
  },
});
