import { ScrollView, StyleSheet, Text, type TextStyle, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';

import { MarkdownInline, MONOSPACED_FONT } from './MarkdownInline';
import { type MarkdownBlock, parseAnnouncementMarkdown } from './parseAnnouncementMarkdown';
import type { MarkdownInlineNode } from './parseInline';

const COLUMN_WIDTH = 140;
const MAX_DRAWN_LIST_DEPTH = 3;

/** A legal document as it is read before consent: nothing is loaded from the network, images included. */
export function PrivacyLegalMarkdown({ markdown }: { markdown: string }) {
  return <View style={styles.document}>{parseAnnouncementMarkdown(markdown).map(renderBlock)}</View>;
}

function renderBlock(block: MarkdownBlock, place: number) {
  const centered = block.type !== 'separator' && block.centered && styles.centered;
  switch (block.type) {
    case 'heading':
      return (
        <Text
          key={place}
          selectable
          accessibilityRole="header"
          style={[styles.heading, headingType(block.depth), centered]}
        >
          <MarkdownInline nodes={block.content} />
        </Text>
      );
    case 'paragraph':
      return (
        <Text key={place} selectable style={[styles.body, centered]}>
          <MarkdownInline nodes={block.content} />
        </Text>
      );
    case 'quote':
      return (
        <View key={place} style={styles.quote}>
          {block.lines.map((line, lineNumber) => (
            <Text key={lineNumber} selectable style={[styles.body, centered]}>
              <MarkdownInline nodes={line} />
            </Text>
          ))}
        </View>
      );
    case 'listItem':
      return (
        <View
          key={place}
          style={[
            styles.listItem,
            { marginLeft: spacing.page * Math.min(block.depth, MAX_DRAWN_LIST_DEPTH) },
          ]}
        >
          <Text selectable style={styles.marker}>
            {block.marker}
          </Text>
          <Text selectable style={[styles.body, styles.listItemContent]}>
            <MarkdownInline nodes={block.content} />
          </Text>
        </View>
      );
    case 'table': {
      const columns = Math.max(block.header.length, ...block.rows.map((row) => row.length));
      return (
        <ScrollView key={place} horizontal nestedScrollEnabled showsHorizontalScrollIndicator>
          <View style={[styles.table, { width: columns * COLUMN_WIDTH }]}>
            <TableRow cells={block.header} columns={columns} isHeader />
            {block.rows.map((row, rowNumber) => (
              <TableRow key={rowNumber} cells={row} columns={columns} />
            ))}
          </View>
        </ScrollView>
      );
    }
    case 'image':
      return (
        <Text key={place} selectable style={styles.body}>
          {block.alt ? `图片：${block.alt}` : '正文图片'}
        </Text>
      );
    case 'codeBlock':
      return (
        <Text key={place} selectable style={styles.codeBlock}>
          {block.code}
        </Text>
      );
    case 'separator':
      return <View key={place} style={styles.separator} />;
  }
}

type TableRowProps = { cells: MarkdownInlineNode[][]; columns: number; isHeader?: boolean };

function TableRow({ cells, columns, isHeader = false }: TableRowProps) {
  return (
    <View style={[styles.row, isHeader && styles.headerRow]}>
      {Array.from({ length: columns }, (_, column) => (
        <View key={column} style={styles.cell}>
          <Text selectable style={[styles.cellText, isHeader && styles.headerCellText]}>
            <MarkdownInline nodes={cells[column] ?? []} />
          </Text>
        </View>
      ))}
    </View>
  );
}

function headingType(depth: number): TextStyle {
  if (depth === 1) return typography.pageTitle;
  return depth === 2 ? typography.sectionTitle : typography.cardTitle;
}

const styles = StyleSheet.create({
  document: { width: '100%', gap: spacing.group },
  centered: { textAlign: 'center' },
  heading: { color: colors.greenHouse, fontWeight: '700', marginTop: spacing.group },
  body: { ...typography.body, color: colors.espresso },
  quote: {
    paddingVertical: spacing.group,
    paddingHorizontal: spacing.card,
    borderRadius: radii.small,
    borderLeftWidth: 4,
    borderLeftColor: colors.greenQuiet,
    backgroundColor: colors.greenMist,
  },
  listItem: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.inline },
  marker: { ...typography.body, minWidth: 20, color: colors.greenQuiet, fontWeight: '700' },
  listItemContent: { flex: 1 },
  table: {
    borderTopWidth: StyleSheet.hairlineWidth,
    borderLeftWidth: StyleSheet.hairlineWidth,
    borderColor: colors.clayLine,
  },
  row: { flexDirection: 'row' },
  headerRow: { backgroundColor: colors.greenMist },
  cell: {
    width: COLUMN_WIDTH,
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
