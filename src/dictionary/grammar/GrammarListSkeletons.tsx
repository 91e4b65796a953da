import { StyleSheet, View } from 'react-native';

import { radii, spacing } from '@/ui/designTokens';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';
import { cardFrame } from '@/ui/pageStyles';

/** Four cards to come. */
export function GrammarGuideListSkeleton() {
  return (
    <View accessible role="progressbar" aria-label="正在加载语法宝典" style={styles.list}>
      {[0, 1, 2, 3].map((place) => (
        <View key={place} style={styles.card}>
          <View style={styles.top}>
            <View style={styles.texts}>
              <SkeletonBlock height={20} rounded={8} width={place === 0 ? '48%' : '42%'} />
              <SkeletonBlock height={14} rounded={7} width={place % 2 ? '38%' : '54%'} />
            </View>
            <SkeletonBlock height={20} width={20} rounded={radii.full} />
            <SkeletonBlock height={20} width={20} rounded={radii.full} />
          </View>
          <View style={styles.buttons}>
            <SkeletonBlock height={40} style={styles.fill} />
            <SkeletonBlock height={40} style={styles.fill} />
          </View>
        </View>
      ))}
    </View>
  );
}

/** Five rows of the compact grid to come. */
export function GrammarCompactSkeleton() {
  return (
    <View accessible role="progressbar" aria-label="正在加载缩略知识点" style={styles.grid}>
      {[0, 1, 2, 3, 4].map((row) => (
        <View key={row} style={styles.buttons}>
          <SkeletonBlock height={54} style={styles.fill} />
          <SkeletonBlock height={54} style={styles.fill} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.card, marginHorizontal: spacing.page },
  card: {
    gap: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  top: { flexDirection: 'row', gap: spacing.group },
  texts: { flex: 1, gap: spacing.group },
  buttons: { flexDirection: 'row', gap: spacing.group },
  fill: { flex: 1, width: 'auto' },
  grid: { gap: spacing.group, marginHorizontal: spacing.page },
});
