/*
 * Checks which filter labels stay in a collapsed row and what the toggle row says. Widths are
 * estimated per character, so nothing has to be rendered.
 */
import {
  getCollapsedFilterTags,
  getFilterGroupsTogglePresentation,
  getResponsiveCollapsedFilterTags,
} from './catalogFilters';

/**
 * Ten CJK characters at 17 each: an estimated 170.
 */
const long = '一二三四五六七八九十';

// A and BC come to 9 and 18, both raised to the minimum of 32, so the second ends at 32 + 18 + 32
// = 82. In the last case C would fit too, but the long label before it ends the loop.
test.each([
  { labels: ['A', 'BC', long], width: 80, selected: [], chosen: ['A'], because: 'the second ends at 82' },
  { labels: ['A', 'BC', long], width: 82, selected: [], chosen: ['A', 'BC'], because: 'it just fits' },
  { labels: [long, 'A'], width: 10, selected: [], chosen: [long], because: 'the first is always there' },
  { labels: ['A', 'B'], width: -20, selected: [], chosen: ['A'], because: 'a window may be tiny' },
  { labels: ['A', 'B', 'C'], width: 82, selected: ['C'], chosen: ['A', 'C'], because: 'C is selected' },
  { labels: ['A', long, 'C'], width: 82, selected: [], chosen: ['A'], because: 'nothing jumps the queue' },
])('$labels in $width: $because', ({ labels, width, selected, chosen }) => {
  expect(getCollapsedFilterTags(labels, width, selected)).toEqual(chosen);
});

test('a wide window shows every label', () => {
  expect(getResponsiveCollapsedFilterTags(['A', long], 40, 600, 600)).toEqual(['A', long]);
  // One below the limit, the 40 available count again, and only A fits.
  expect(getResponsiveCollapsedFilterTags(['A', long], 40, 599, 600)).toEqual(['A']);
});

test('the row of the tag groups says how many are selected', () => {
  expect(getFilterGroupsTogglePresentation(false, 0)).toEqual({
    selectionLabel: '未选择',
    accessibilityLabel: '展开标签筛选',
  });
  expect(getFilterGroupsTogglePresentation(true, 3)).toEqual({
    selectionLabel: '已选 3 项',
    accessibilityLabel: '收起标签筛选，已选 3 项',
  });
});
