import { StyleSheet, View } from 'react-native';

import { radii, spacing } from '../designTokens';
import { cardFrame } from '../pageStyles';
import { SkeletonBlock } from './SkeletonBlock';

type ListPageSkeletonProps = { rows?: number; showHeader?: boolean; accessibilityLabel?: string };

export function ListPageSkeleton({
  rows = 4,
  showHeader = false,
  accessibilityLabel = '正在加载内容',
}: ListPageSkeletonProps) {
  return (
    <View accessible role="progressbar" aria-label={accessibilityLabel} style={styles.page}>
      {showHeader && (
        <View style={styles.card}>
          <SkeletonBlock height={22} rounded={8} width="48%" />
          <SkeletonBlock height={16} rounded={8} width="68%" />
        </View>
      )}
      {Array.from({ length: rows }, (_, row) => (
        <SkeletonRow key={row} isEven={row % 2 === 0} />
      ))}
    </View>
  );
}

/** Neighbours differ a little, as real rows do. */
function SkeletonRow({ isEven }: { isEven: boolean }) {
  return (
    <View style={styles.card}>
      <View style={styles.topRow}>
        <SkeletonBlock height={44} rounded={radii.full} width={44} />
        <View style={styles.column}>
          <SkeletonBlock height={20} rounded={8} width={isEven ? '72%' : '58%'} />
          <SkeletonBlock height={14} rounded={7} width="46%" />
        </View>
      </View>
      <SkeletonBlock height={13} rounded={7} width="86%" />
      <SkeletonBlock height={13} rounded={7} width={isEven ? '64%' : '76%'} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.card },
  card: {
    gap: spacing.group,
    padding: spacing.card,
    ...cardFrame,
  },
  topRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  column: { flex: 1, gap: spacing.group },
});
