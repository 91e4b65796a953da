/*
 * Shows a word's grammar attributes as chips and its forms as sections of groups, each group
 * holding inline values, a table, a note or a mix of these. Data goes down from sections to groups
 * to GrammarTable, which measures the columns and leaves the scrolling and the fixed first column
 * to SidewaysTable. Cards without content are left out, and a notice takes their place when both
 * are missing.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import Star from 'lucide-react-native/icons/star';
import { StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import type { GrammarFormGroup, GrammarFormSection, GrammarFormTable } from '../dictionaryRecords';
import { removeStressMarks } from '../entryTexts/stressMarks';
import { CardSurface, EmptyTabContent, Subtitle } from './cards';
import { SidewaysTable } from './SidewaysTable';
import { fitColumnWidth, layOutGrammarTable } from './tableColumns';

type InflectionTabContentProps = { attributes?: Record<string, string>; sections: GrammarFormSection[] };

/** The word's grammar, and all its forms in tables. */
export function InflectionTabContent({ attributes = {}, sections }: InflectionTabContentProps) {
  // Attributes with an empty value are dropped before counting, so { a: '', b: 'x' } gives one
  // chip, and a record of empty values gives no card.
  const known = Object.entries(attributes).filter(([, value]) => value);
  // Tests the filtered attributes, not the raw record; otherwise a word with only blank attributes
  // would show an empty column instead of the notice. Sections are merely counted, so one without
  // groups still opens the card.
  if (known.length === 0 && sections.length === 0) {
    return <EmptyTabContent text="当前词条暂无变位表格。" />;
  }
  return (
    <View style={styles.cards}>
      {known.length > 0 && (
        <CardSurface icon={Star} title="语法属性">
          <View style={styles.chips}>
            {known.map(([name, value]) => (
              <Text key={name} style={styles.chip}>{`${name}: ${value}`}</Text>
            ))}
          </View>
        </CardSurface>
      )}
      {sections.length > 0 && (
        <CardSurface icon={BookOpen} title="变格变位">
          <View style={styles.sections}>
            {sections.map((section) => (
              <View key={section.key} style={styles.section}>
                {section.title ? <Subtitle text={section.title} /> : null}
                {section.groups.map((group, place) => (
                  <View key={group.key} style={place > 0 && styles.laterGroup}>
                    <GrammarGroup group={group} />
                  </View>
                ))}
              </View>
            ))}
          </View>
        </CardSurface>
      )}
    </View>
  );
}

/**
 * Every part but the frame is optional, and they keep a fixed order: title, inline rows, table,
 * note. Inline values lose their stress marks and are joined, so ['a', 'b'] reads "a / b". Labels
 * act as keys, so they should differ within a group.
 */
function GrammarGroup({ group: { title, inline = [], table, note } }: { group: GrammarFormGroup }) {
  return (
    <View style={styles.group}>
      {title ? (
        <Heading level={4} style={styles.groupTitle}>
          {title}
        </Heading>
      ) : null}
      {inline.map(({ label, values }) => (
        <View key={label} style={styles.inlineRow}>
          <Text style={styles.inlineLabel}>{`${label}:`}</Text>
          <SelectableBodyText text={values.map(removeStressMarks).join(' / ')} style={styles.inlineValues} />
        </View>
      ))}
      {table && <GrammarTable table={table} />}
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </View>
  );
}

/**
 * Used both to measure the columns and in the form style. The two must stay equal, or the widths
 * would be worked out for text of another size.
 */
const FORM_FONT_SIZE = 15;

/**
 * Measures each column by its header label together with all its cells, so that the longest text
 * counts wherever it stands. Cells of the first column are drawn as labels when they name the
 * rows, and as selectable text otherwise.
 */
function GrammarTable({ table }: { table: GrammarFormTable }) {
  // The header sets the number of columns: widths has one entry for each of its labels. A row
  // shorter than the header counts as '' in the columns it lacks, which keeps undefined out of the
  // measuring.
  const { hasRowHeads, header, rows } = layOutGrammarTable(table);
  return (
    <SidewaysTable
      hasRowHeads={hasRowHeads}
      rowHeight={40}
      widths={header.map((label, column) =>
        fitColumnWidth([label, ...rows.map((cells) => cells[column] ?? '')], FORM_FONT_SIZE),
      )}
      header={header.map((label, column) => (
        <Text key={column} style={styles.label}>
          {label}
        </Text>
      ))}
      rows={rows.map((cells) =>
        cells.map((text, column) =>
          hasRowHeads && column === 0 ? (
            <Text key={column} style={styles.label}>
              {text}
            </Text>
          ) : (
            <SelectableBodyText key={column} text={text} style={styles.form} />
          ),
        ),
      )}
    />
  );
}

const styles = StyleSheet.create({
  cards: { gap: 14 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: colors.greenSoft,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
    fontSize: 12,
    lineHeight: 17,
    fontWeight: '800',
    color: colors.greenHouse,
  },
  sections: { gap: 16 },
  section: { gap: 14 },
  laterGroup: { paddingTop: 14, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.clayLine },
  group: { gap: 10 },
  groupTitle: { fontSize: 17, lineHeight: 24, fontWeight: '900', color: colors.espresso },
  inlineRow: { flexDirection: 'row', gap: 8 },
  inlineLabel: { fontSize: 15, lineHeight: 22, fontWeight: '800', color: colors.greenHouse },
  inlineValues: { flex: 1, fontSize: 15, lineHeight: 22, color: colors.espresso },
  label: { fontSize: 14, lineHeight: 22, fontWeight: '900', color: colors.greenHouse },
  form: { fontSize: FORM_FONT_SIZE, lineHeight: 22, fontWeight: '500', color: colors.espresso },
  note: { fontSize: 13, lineHeight: 20, color: colors.espressoSoft },
});
