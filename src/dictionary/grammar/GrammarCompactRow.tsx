import Check from 'lucide-react-native/icons/check';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { GrammarGuidePointEntry } from './grammarGuideRecords';
import type { GrammarCompactRowContent } from './grammarLists';

type GrammarCompactRowProps = {
  row: GrammarCompactRowContent;
  onOpenDetail: (point: GrammarGuidePointEntry) => void;
};

/** Two points side by side; a single one keeps its half. */
export function GrammarCompactRow({ row, onOpenDetail }: GrammarCompactRowProps) {
  const { points, isFirst, isLast } = row;
  return (
    <View style={[styles.row, isFirst && styles.first, isLast && styles.last]}>
      {points.map((point) => (
        <GrammarCompactCell key={point.id} point={point} onPress={() => onOpenDetail(point)} />
      ))}
      {points.length === 1 && <View style={styles.cell} />}
    </View>
  );
}

function GrammarCompactCell({ point, onPress }: { point: GrammarGuidePointEntry; onPress: () => void }) {
  const { code, title, chapter, learnedAt } = point;
  return (
    <Pressable
      role="button"
      aria-label={`查看${title}讲解`}
      onPress={onPress}
      style={({ pressed }) => [styles.cell, pressed && styles.pressed]}
    >
      <View style={styles.badge}>
        <Text numberOfLines={1} style={styles.code}>
          {code}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Text numberOfLines={1} style={styles.chapter}>
          {chapter}
        </Text>
      </View>
      {learnedAt ? <Icon glyph={Check} size={14} color={colors.greenQuiet} /> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    marginHorizontal: spacing.page,
    borderLeftWidth: 1,
    borderRightWidth: 1,
    borderBottomWidth: 1,
    borderColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
  first: { borderTopWidth: 1, borderTopLeftRadius: radii.card, borderTopRightRadius: radii.card },
  last: { borderBottomLeftRadius: radii.card, borderBottomRightRadius: radii.card },
  cell: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minWidth: 0,
    minHeight: 54,
    padding: spacing.group,
  },
  pressed: pressedLooks.tinted,
  badge: {
    alignItems: 'center',
    minWidth: 38,
    paddingHorizontal: spacing.inline,
    paddingVertical: 3,
    borderRadius: radii.small,
    backgroundColor: colors.greenMist,
  },
  code: { ...typography.micro, fontWeight: '700', color: colors.greenQuiet, fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0 },
  title: { ...typography.label, fontWeight: '600', color: colors.greenHouse },
  chapter: { ...typography.micro, color: colors.espressoSoft },
});
