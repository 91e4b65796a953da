/*
 * Draws a markdown text block by block. MarkdownBlocks has the text parsed, renderBlock picks a
 * view by the block's type, and MarkdownInline fills in the runs of text. The look that the caller
 * passes sets the text sizes and draws tables and images itself, so these two have no default view
 * here. TableRow is there for such a table renderer, which stacks the rows and gives the cells
 * their width.
 */
import { Fragment, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';

import { colors, radii, spacing } from '@/ui/designTokens';

import { MarkdownInline, MONOSPACED_FONT } from './MarkdownInline';
import { type MarkdownBlock, parseAnnouncementMarkdown } from './parseAnnouncementMarkdown';
import type { MarkdownInlineNode } from './parseInline';

/**
 * Items nested deeper than this share its indentation, so that the margin cannot eat up the width
 * left for their text.
 */
const MAX_DRAWN_LIST_DEPTH = 3;

/**
 * Picks one member of the block union by its type, so that a renderer of tables sees only the
 * fields of a table.
 */
type BlockOfType<Type> = Extract<MarkdownBlock, { type: Type }>;

/** What sets one kind of document apart from another. */
export type MarkdownLook = {
  /** Sizes for depth 1, depth 2 and every deeper heading. */
  headings: readonly [TextStyle, TextStyle, TextStyle];
  paragraph: TextStyle;
  quoteLine: TextStyle;
  listItem: TextStyle;
  /**
   * Gets the rows as the parser read them, perhaps of uneven length, so levelling them is the
   * renderer's task.
   */
  renderTable: (table: BlockOfType<'table'>) => ReactNode;
  renderImage: (image: BlockOfType<'image'>) => ReactNode;
};

/** A markdown text as native views, one block under the other; every text in it can be selected. */
export function MarkdownBlocks({ markdown, look }: { markdown: string; look: MarkdownLook }) {
  // Blocks have no id of their own, so their position serves as the key.
  return (
    <View style={styles.document}>
      {parseAnnouncementMarkdown(markdown).map((block, place) => (
        <Fragment key={place}>{renderBlock(block, look)}</Fragment>
      ))}
    </View>
  );
}

function renderBlock(block: MarkdownBlock, look: MarkdownLook): ReactNode {
  // A separator has no `centered` field, so its type must be ruled out before the field is read.
  // Otherwise this is the style or false, which a style array ignores.
  const centered = block.type !== 'separator' && block.centered && styles.centered;
  switch (block.type) {
    case 'heading': {
      // The parser gives depths 1 to 6 but a look has three sizes: depth 2 takes index 1, depth 5
      // is cut to 3 and takes index 2.
      const size = look.headings[Math.min(block.depth, 3) - 1];
      return (
        <Text selectable accessibilityRole="header" style={[styles.heading, size, centered]}>
          <MarkdownInline nodes={block.content} />
        </Text>
      );
    }
    case 'paragraph':
      return (
        <Text selectable style={[styles.text, look.paragraph, centered]}>
          <MarkdownInline nodes={block.content} />
        </Text>
      );
    // Each quoted line is a Text of its own, so lines never flow together as they would in one
    // paragraph.
    case 'quote':
      return (
        <View style={styles.quote}>
          {block.lines.map((line, lineNumber) => (
            <Text key={lineNumber} selectable style={[styles.text, look.quoteLine, centered]}>
              <MarkdownInline nodes={line} />
            </Text>
          ))}
        </View>
      );
    case 'listItem': {
      // With the limit of 3, an item at depth 2 is moved in by two page spacings, and one at depth
      // 5 by three.
      const marginLeft = spacing.page * Math.min(block.depth, MAX_DRAWN_LIST_DEPTH);
      return (
        <View style={[styles.listItem, { marginLeft }]}>
          <Text selectable style={[look.listItem, styles.marker]}>
            {block.marker}
          </Text>
          <Text selectable style={[styles.text, look.listItem, styles.listItemContent]}>
            <MarkdownInline nodes={block.content} />
          </Text>
        </View>
      );
    }
    case 'table':
      return look.renderTable(block);
    case 'image':
      return look.renderImage(block);
    // The code is drawn as it stands, without MarkdownInline, so stars and brackets in it stay
    // visible.
    case 'codeBlock':
      return (
        <Text selectable style={styles.codeBlock}>
          {block.code}
        </Text>
      );
    case 'separator':
      return <View style={styles.separator} />;
  }
}

type TableRowProps = { cells: MarkdownInlineNode[][]; isHeader?: boolean; cellStyle: StyleProp<ViewStyle> };

/**
 * Draws the cells it is given and adds none: rows line up only if the caller passes equally many
 * cells and the same cell width for each row.
 */
export function TableRow({ cells, isHeader = false, cellStyle }: TableRowProps) {
  return (
    <View style={[styles.row, isHeader && styles.headerRow]}>
      {cells.map((cell, column) => (
        <View key={column} style={[styles.cell, cellStyle]}>
          <Text selectable style={[styles.cellText, isHeader && styles.headerCellText]}>
            <MarkdownInline nodes={cell} />
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * A cell draws just its right and bottom borders, so neighbours don't double a line. The top and
 * left edges are left to the view around the table.
 */
const styles = StyleSheet.create({
  document: { width: '100%', gap: spacing.group },
  centered: { textAlign: 'center' },
  heading: { color: colors.greenHouse, fontWeight: '700', marginTop: spacing.group },
  text: { color: colors.espresso },
  quote: {
    paddingVertical: spacing.group,
    paddingHorizontal: spacing.card,
    borderRadius: radii.small,
    borderLeftWidth: 4,
    borderLeftColor: colors.greenQuiet,
    backgroundColor: colors.greenMist,
  },
  listItem: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.inline },
  marker: { minWidth: 20, color: colors.greenQuiet, fontWeight: '700', fontVariant: ['tabular-nums'] },
  listItemContent: { flex: 1 },
  row: { flexDirection: 'row' },
  headerRow: { backgroundColor: colors.greenMist },
  cell: {
    padding: spacing.group,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.clayLine,
  },
  cellText: { fontSize: 13, lineHeight: 19, color: colors.espresso },
  headerCellText: { color: colors.greenHouse, fontWeight: '700' },
  codeBlock: {
    padding: spacing.card,
    borderRadius: radii.small,
    backgroundColor: colors.neutralCool,
    color: colors.espresso,
    fontFamily: MONOSPACED_FONT,
    fontSize: 13,
    lineHeight: 20,
  },
  separator: {
    height: StyleSheet.hairlineWidth,
    marginVertical: spacing.group,
    backgroundColor: colors.clayLine,
  },
});
