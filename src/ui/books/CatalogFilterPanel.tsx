import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { Children, type ReactNode, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import {
  type CatalogFilter,
  type CatalogFilterGroup,
  getFilterGroupsTogglePresentation,
  getResponsiveCollapsedFilterTags,
  resolveInitialFilterGroupsExpanded,
  tagFilterChipGap,
  tagFilterScreenHorizontalPadding,
} from './catalogFilters';
import { CatalogSearch, type CatalogSearchProps } from './CatalogSearch';
import { describeSelection } from '../describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '../designTokens';
import { Icon } from '../Icon';

export type CatalogFilterPanelProps = CatalogSearchProps & {
  /** Left and right of the search: the back button, `HeaderQuickActions`. */
  leftAccessory?: ReactNode;
  rightAccessory?: ReactNode;
  filters?: CatalogFilter[];
  /** One row that scrolls, or one that holds what fits and can be expanded. */
  filterDisplayMode?: 'horizontal' | 'collapsible';
  /** From this window width on, the collapsible row shows every chip. */
  showAllFiltersMinWidth?: number;
  filterGroups?: CatalogFilterGroup[];
  /** The groups start folded, behind a row that opens them. */
  collapsibleFilterGroups?: boolean;
  /** Of the filters and of the groups' options together. */
  selectedFilterKeys?: string[];
  onFilterPress?: (key: string, groupKey?: string) => void;
  /** Drawn under the panel as one block with it. */
  children?: ReactNode;
};

/** The header of a catalogue: search, filter chips and groups of tags. The screen decides what they mean. */
export function CatalogFilterPanel({
  leftAccessory,
  rightAccessory,
  filters = [],
  filterDisplayMode = 'collapsible',
  showAllFiltersMinWidth,
  filterGroups = [],
  collapsibleFilterGroups = false,
  selectedFilterKeys = [],
  onFilterPress,
  children,
  ...search
}: CatalogFilterPanelProps) {
  const isConnected = Children.toArray(children).length > 0;
  const chips = { filters, selectedKeys: selectedFilterKeys, onPress: onFilterPress };

  const card = (
    <View style={[styles.card, isConnected ? styles.connectedCard : styles.underlined]}>
      <View style={[styles.searchRow, isConnected && styles.connectedSearchRow]}>
        {leftAccessory}
        <CatalogSearch {...search} />
        {rightAccessory}
      </View>
      {filters.length > 0 &&
        (filterDisplayMode === 'horizontal' ? (
          <ChipStrip {...chips} />
        ) : (
          <CollapsibleChips {...chips} showAllMinWidth={showAllFiltersMinWidth} />
        ))}
      {filterGroups.length > 0 && (
        <FilterGroups
          groups={filterGroups}
          isCollapsible={collapsibleFilterGroups}
          isConnected={isConnected}
          selectedKeys={selectedFilterKeys}
          onPress={onFilterPress}
        />
      )}
    </View>
  );

  if (!isConnected) return card;
  return (
    <View style={styles.underlined}>
      {card}
      {children}
    </View>
  );
}

type ChipsProps = {
  filters: CatalogFilter[];
  selectedKeys: string[];
  onPress?: (key: string) => void;
  isCompact?: boolean;
};

function ChipStrip(chips: ChipsProps) {
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={[styles.chips, styles.stripChips]}
    >
      <Chips {...chips} />
    </ScrollView>
  );
}

function CollapsibleChips({ showAllMinWidth, ...chips }: ChipsProps & { showAllMinWidth?: number }) {
  const [isExpanded, setIsExpanded] = useState(false);
  const { width } = useWindowDimensions();
  const fittingLabels = getResponsiveCollapsedFilterTags(
    chips.filters.map(({ label }) => label),
    width - tagFilterScreenHorizontalPadding - ROW_RESERVE - TOGGLE_RESERVE,
    width,
    showAllMinWidth,
    chips.selectedKeys.flatMap((key) => chips.filters.find((filter) => filter.key === key)?.label ?? []),
  );
  const fittingFilters = chips.filters.filter(({ label }) => fittingLabels.includes(label));
  const isCut = fittingFilters.length < chips.filters.length;

  return (
    <View style={[styles.chips, isExpanded ? styles.wrappingChips : styles.clippedChips]}>
      <Chips {...chips} filters={isExpanded ? chips.filters : fittingFilters} />
      {isCut && (
        <Pressable
          role="button"
          aria-expanded={isExpanded}
          onPress={() => setIsExpanded(!isExpanded)}
          style={({ pressed }) => [styles.expandToggle, pressed && styles.pressed]}
        >
          <Text style={styles.chipLabel}>{isExpanded ? '收起' : '展开'}</Text>
          <Icon glyph={isExpanded ? ChevronUp : ChevronDown} size={14} color={colors.greenHouse} />
        </Pressable>
      )}
    </View>
  );
}

/** Room that the collapsible row leaves beside its chips. */
const ROW_RESERVE = 36;
const TOGGLE_RESERVE = 72;

function Chips({ filters, selectedKeys, onPress, isCompact = false }: ChipsProps) {
  return filters.map(({ key, label }) => {
    const isSelected = selectedKeys.includes(key);
    return (
      <Pressable
        key={key}
        role="button"
        {...describeSelection(isSelected)}
        hitSlop={isCompact ? spacing.inline : undefined}
        onPress={() => onPress?.(key)}
        style={({ pressed }) => [styles.chip, isCompact && styles.compactChip, pressed && styles.pressed]}
      >
        <Text style={[styles.chipLabel, isSelected && styles.selectedChipLabel]}>{label}</Text>
      </Pressable>
    );
  });
}

type FilterGroupsProps = {
  groups: CatalogFilterGroup[];
  isCollapsible: boolean;
  isConnected: boolean;
  selectedKeys: string[];
  onPress?: (key: string, groupKey: string) => void;
};

function FilterGroups({ groups, isCollapsible, isConnected, selectedKeys, onPress }: FilterGroupsProps) {
  const [isExpanded, setIsExpanded] = useState(() => resolveInitialFilterGroupsExpanded(isCollapsible));
  const toggle = getFilterGroupsTogglePresentation(isExpanded, selectedKeys.length);

  return (
    <>
      {isCollapsible && (
        <Pressable
          role="button"
          aria-label={toggle.accessibilityLabel}
          aria-expanded={isExpanded}
          onPress={() => setIsExpanded(!isExpanded)}
          style={({ pressed }) => [styles.groupsToggle, pressed && styles.pressed]}
        >
          <Text style={styles.groupsToggleTitle}>标签筛选</Text>
          <Text style={styles.selectionLabel}>{toggle.selectionLabel}</Text>
          <Icon glyph={isExpanded ? ChevronUp : ChevronDown} size={16} color={colors.espressoSoft} />
        </Pressable>
      )}
      {isExpanded && (
        <View style={!isConnected && styles.groups}>
          {groups.map((group) => (
            <View key={group.key} style={[styles.group, isConnected && styles.compactGroup]}>
              <Text style={styles.groupLabel}>{group.label}</Text>
              <ChipStrip
                filters={group.options}
                isCompact={isConnected}
                selectedKeys={selectedKeys}
                onPress={(key) => onPress?.(key, group.key)}
              />
            </View>
          ))}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.group,
    paddingHorizontal: spacing.page,
    paddingVertical: spacing.group,
    backgroundColor: colors.foam,
  },
  connectedCard: { gap: spacing.inline, paddingTop: spacing.inline, paddingBottom: 0 },
  underlined: { borderBottomColor: colors.clayLine, borderBottomWidth: 1 },
  searchRow: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 56 },
  connectedSearchRow: { minHeight: 48 },
  // To the edge of the screen, where a chip that is cut tells of more.
  strip: { flexGrow: 0, flexShrink: 1, marginRight: -spacing.page },
  stripChips: { paddingRight: spacing.page },
  chips: { flexDirection: 'row', alignItems: 'center', gap: tagFilterChipGap },
  clippedChips: { overflow: 'hidden' },
  wrappingChips: { flexWrap: 'wrap', rowGap: 0 },
  chip: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: controlSizes.primary,
    minHeight: controlSizes.primary,
    borderRadius: radii.small,
  },
  compactChip: { minHeight: 36 },
  chipLabel: { ...typography.label, color: colors.greenHouse, fontWeight: '600' },
  selectedChipLabel: { color: colors.greenQuiet },
  expandToggle: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
    paddingHorizontal: 6,
  },
  groupsToggle: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
  },
  groupsToggleTitle: { ...typography.label, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  selectionLabel: { ...typography.label, color: colors.espressoSoft, fontWeight: '500' },
  groups: { gap: spacing.inline },
  // As high as its options, which may come later.
  group: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: controlSizes.primary,
  },
  compactGroup: { minHeight: 36 },
  groupLabel: {
    ...typography.label,
    flexShrink: 0,
    minWidth: 36,
    color: colors.espressoSoft,
    fontWeight: '600',
  },
  pressed: pressedLooks.dimmed,
});
