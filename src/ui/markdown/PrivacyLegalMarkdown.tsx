/*
 * Gives MarkdownBlocks the look of a legal document: text sizes from the design tokens, a line of
 * text in place of each image, and tables that scroll sideways. The look is one constant shared by
 * all renders, since nothing in it depends on the text.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { colors, typography } from '@/ui/designTokens';

import { MarkdownBlocks, type MarkdownLook, TableRow } from './MarkdownBlocks';

/**
 * Sets both the cells' width and, multiplied by the columns, the table's: three columns make 420.
 * The two must change together.
 */
const COLUMN_WIDTH = 140;

/** A legal document as it is read before consent: nothing is loaded from the network, images included. */
export function PrivacyLegalMarkdown({ markdown }: { markdown: string }) {
  return <MarkdownBlocks markdown={markdown} look={LEGAL_LOOK} />;
}

const LEGAL_LOOK: MarkdownLook = {
  headings: [typography.pageTitle, typography.sectionTitle, typography.cardTitle],
  paragraph: typography.body,
  quoteLine: typography.body,
  listItem: typography.body,
  renderImage: ({ alt }) => (
    <Text selectable style={styles.image}>
      {alt ? `图片：${alt}` : '正文图片'}
    </Text>
  ),
  renderTable({ header, rows }) {
    // A header of 2 cells above a row of 3 gives 3 columns; the header is then filled up with an
    // empty cell.
    const columns = Math.max(header.length, ...rows.map((row) => row.length));
    /** Every row is as long as the longest. */
    const fill = (cells: typeof header) =>
      Array.from({ length: columns }, (_, column) => cells[column] ?? []);
    return (
      <ScrollView tabIndex={0} horizontal nestedScrollEnabled showsHorizontalScrollIndicator>
        <View style={[styles.table, { width: columns * COLUMN_WIDTH }]}>
          <TableRow cells={fill(header)} isHeader cellStyle={styles.cell} />
          {rows.map((row, rowNumber) => (
            <TableRow key={rowNumber} cells={fill(row)} cellStyle={styles.cell} />
          ))}
        </View>
      </ScrollView>
    );
  },
};

const styles = StyleSheet.create({
  image: { ...typography.body, color: colors.espresso },
  table: {
    borderTopWidth: StyleSheet.hairlineWidth,
    borderLeftWidth: StyleSheet.hairlineWidth,
    borderColor: colors.clayLine,
  },
  cell: { width: COLUMN_WIDTH },
});
