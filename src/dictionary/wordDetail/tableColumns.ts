import type { GrammarFormTable } from '../dictionaryRecords';
import { formatGrammarTableLabel } from '../entryTexts/grammarLabels';
import { removeStressMarks } from '../entryTexts/stressMarks';

/** Padding and line of a cell. */
const CELL_EDGES = 11;

/** What an inflection table shows. Labels that say nothing leave out their column. */
export function layOutGrammarTable({ columns, rows }: GrammarFormTable) {
  const labels = rows.map((row) => formatGrammarTableLabel(row.label).trim());
  const hasRowHeads = labels.some(Boolean);
  const header = columns.map(formatGrammarTableLabel);
  const forms = rows.map((row) => columns.map((_, column) => removeStressMarks(row.cells[column] ?? '')));
  return {
    hasRowHeads,
    header: hasRowHeads ? ['', ...header] : header,
    rows: hasRowHeads ? forms.map((cells, line) => [labels[line] ?? '', ...cells]) : forms,
  };
}

/** The width at which no word of the column is broken: estimated, since measuring would draw it twice. */
export function fitColumnWidth(texts: string[], fontSize: number): number {
  const words = texts.flatMap((text) => text.split(/\s+/));
  return Math.ceil(Math.max(...words.map(estimateWidthInEms)) * fontSize + CELL_EDGES);
}

function estimateWidthInEms(word: string): number {
  return Array.from(word, estimateCharacterWidth).reduce((sum, width) => sum + width, 0);
}

function estimateCharacterWidth(character: string): number {
  if (/\p{Script=Han}/u.test(character)) return 1;
  return /[жмфшщыю]/i.test(character) ? 0.82 : 0.57;
}
