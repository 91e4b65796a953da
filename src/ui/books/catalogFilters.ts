import { spacing } from '../designTokens';

export type CatalogFilter = { key: string; label: string };

/** A labelled row of tag chips. */
export type CatalogFilterGroup = { key: string; label: string; options: CatalogFilter[] };

export const tagFilterChipGap = 18;
export const tagFilterScreenHorizontalPadding = 32;

/** Between a catalogue's header and its first row. */
export const catalogHeaderContentGap = spacing.card;

const CJK_CHARACTER_WIDTH = 17;
const OTHER_CHARACTER_WIDTH = 9;
const SMALLEST_CHIP_WIDTH = 32;

/** The labels that fit one row: the first always, then the selected ones, then the others. */
export function getCollapsedFilterTags(
  labels: string[],
  availableWidth: number,
  selectedLabels: string[] = [],
): string[] {
  const [first, ...others] = labels;
  if (first === undefined) return [];
  if (!(availableWidth > 0 && Number.isFinite(availableWidth))) return [first];

  const isSelected = (label: string) => selectedLabels.includes(label);
  const chosen = [first];
  let usedWidth = estimateChipWidth(first);
  for (const label of [...others.filter(isSelected), ...others.filter((label) => !isSelected(label))]) {
    usedWidth += tagFilterChipGap + estimateChipWidth(label);
    if (usedWidth > availableWidth) break;
    chosen.push(label);
  }
  return chosen;
}

function estimateChipWidth(label: string): number {
  const width = Array.from(label).reduce(
    (sum, character) =>
      sum + (/[\u3400-\u9fff]/.test(character) ? CJK_CHARACTER_WIDTH : OTHER_CHARACTER_WIDTH),
    0,
  );
  return Math.max(width, SMALLEST_CHIP_WIDTH);
}

/** From `showAllMinWidth` on, a window has room for every label. */
export function getResponsiveCollapsedFilterTags(
  labels: string[],
  availableWidth: number,
  windowWidth: number,
  showAllMinWidth?: number,
  selectedLabels: string[] = [],
): string[] {
  if (showAllMinWidth !== undefined && windowWidth >= showAllMinWidth) return labels;
  return getCollapsedFilterTags(labels, availableWidth, selectedLabels);
}

export function resolveInitialFilterGroupsExpanded(collapsibleFilterGroups: boolean): boolean {
  return !collapsibleFilterGroups;
}

/** What the row that folds the tag groups says. */
export function getFilterGroupsTogglePresentation(isExpanded: boolean, selectedCount: number) {
  const selectionLabel = selectedCount > 0 ? `已选 ${selectedCount} 项` : '未选择';
  const action = isExpanded ? '收起标签筛选' : '展开标签筛选';
  return {
    selectionLabel,
    accessibilityLabel: selectedCount > 0 ? `${action}，${selectionLabel}` : action,
  };
}
