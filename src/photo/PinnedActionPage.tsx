import type { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { controlSizes, shadows, spacing } from '@/ui/designTokens';
import { EdgeFade } from '@/ui/EdgeFade';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { narrowColumn, pageStyles } from '@/ui/pageStyles';

type PinnedActionPageProps = PropsWithChildren<{ topBar: ReactNode; action: ReactNode }>;

/** A page whose one button floats over the lower edge of what scrolls. */
export function PinnedActionPage({ topBar, action, children }: PinnedActionPageProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={pageStyles.page}>
      {topBar}
      <FieldScrollView
        contentContainerStyle={[pageStyles.form, styles.content, { paddingBottom: bottom + 96 }]}
      >
        {children}
      </FieldScrollView>
      <EdgeFade edge="bottom" height={bottom + spacing.page + controlSizes.primary} />
      <View style={[styles.place, { bottom: bottom + spacing.page }]}>
        <View style={styles.action}>{action}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: spacing.card },
  place: {
    position: 'absolute',
    right: 0,
    left: 0,
    paddingHorizontal: spacing.page,
    pointerEvents: 'box-none',
  },
  action: {
    ...narrowColumn,
    maxWidth: narrowColumn.maxWidth - 2 * spacing.page,
    borderRadius: 999,
    ...shadows.control,
  },
});
