import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import type { GrammarCategory, GrammarGuidePointList } from './grammarGuideRecords';
import { countChapters, type GrammarFilter } from './grammarLists';

type GrammarFiltersProps = {
  /** Tells the size of each tab's content. */
  list: GrammarGuidePointList | undefined;
  filter: GrammarFilter;
  onFilterChange: (filter: GrammarFilter) => void;
};

/** Keeps its line free. */
const UNKNOWN_SIZE = ' ';

export function GrammarFilters({ list, filter, onFilterChange }: GrammarFiltersProps) {
  const describeSize = (category: GrammarCategory) => {
    if (!list) return UNKNOWN_SIZE;
    const { pointCount, chapterCount } = countChapters(list, category);
    return `${pointCount} 点 · ${chapterCount} 章`;
  };
  const tabs = [
    { key: 'morphology', label: '词法', size: describeSize('morphology') },
    { key: 'syntax', label: '句法', size: describeSize('syntax') },
    {
      key: 'favorite',
      label: '收藏',
      size: list ? `${list.progress?.favoritePoints ?? 0} 个` : UNKNOWN_SIZE,
    },
  ] as const;

  return (
    <View role="tablist" style={styles.bar}>
      {tabs.map(({ key, label, size }) => {
        const isSelected = key === filter;
        return (
          <Pressable
            key={key}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onFilterChange(key)}
            style={({ pressed }) => [styles.tab, pressed && styles.pressed]}
          >
            <Text style={[styles.label, isSelected && styles.selectedLabel]}>{label}</Text>
            <Text style={[styles.size, isSelected && styles.selectedSize]}>{size}</Text>
            {isSelected && <View style={styles.indicator} />}
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    minHeight: 58,
    ...cardFrame,
  },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2, paddingVertical: spacing.group },
  pressed: pressedLooks.faded,
  label: { ...typography.body, fontWeight: '600', color: colors.espressoSoft },
  selectedLabel: { fontWeight: '700', color: colors.greenHouse },
  size: {
    ...typography.micro,
    color: colors.espressoSoft,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  selectedSize: { color: colors.greenQuiet },
  indicator: {
    position: 'absolute',
    bottom: 0,
    width: 36,
    height: 2,
    borderRadius: radii.full,
    backgroundColor: colors.greenQuiet,
  },
});
