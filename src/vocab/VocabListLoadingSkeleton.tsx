import { StyleSheet, View } from 'react-native';

import { controlSizes, radii, spacing } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';

/** Shaped like the rows that will take its place. */
export function VocabListLoadingSkeleton() {
  return (
    <View
      accessible
      role="progressbar"
      aria-label="正在读取词书，正在同步你最近学习的词书。"
      style={styles.list}
    >
      {[0, 1, 2].map((row) => (
        <View key={row} style={styles.row}>
          <View style={styles.main}>
            <SkeletonBlock height={64} rounded={8} width={48} />
            <View style={styles.texts}>
              <SkeletonBlock height={18} rounded={8} width={row % 2 === 0 ? '72%' : '54%'} />
              <SkeletonBlock height={13} rounded={7} width="40%" />
              <SkeletonBlock height={6} rounded={3} />
            </View>
            <SkeletonBlock height={28} rounded={radii.full} width={28} style={styles.menu} />
          </View>
          <View style={styles.actions}>
            <SkeletonBlock height={controlSizes.secondary} width={96} />
            <SkeletonBlock height={controlSizes.secondary} style={styles.start} />
          </View>
        </View>
      ))}
      <SkeletonBlock height={controlSizes.primary} rounded={radii.card} />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.card, paddingHorizontal: spacing.page },
  row: {
    gap: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  main: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: spacing.group },
  menu: { alignSelf: 'flex-start' },
  actions: { flexDirection: 'row', gap: spacing.group },
  start: { flex: 1 },
});
