/*
 * Holds the rules by which a spreadsheet row becomes a wordbook item, as functions that share no
 * changing state. One validator looks at the row's own texts, while another turns the outcome of a
 * dictionary lookup, done by the caller, into issues of the same shape. Both return a list, empty
 * when nothing is wrong, instead of throwing; a bad batch size does throw. The item's type has to
 * be known before its stress, since both stress functions give null for a phrase.
 */
import {
  extractRussianLookupTokens,
  hasRussianStressMark,
  normalizeRussianLookupText,
} from './russianLookup';

/** Administrators import wordbooks from a spreadsheet: its rows are checked and previewed, then taken over. */
export const WORDBOOK_IMPORT_PREVIEW_QUEUE_NAME = 'wordbook-import-preview';
export const WORDBOOK_IMPORT_COMMIT_QUEUE_NAME = 'wordbook-import-commit';
export const WORDBOOK_IMPORT_CLEANUP_QUEUE_NAME = 'wordbook-import-cleanup';
export const WORDBOOK_IMPORT_PREVIEW_BATCH_SIZE = 500;
export const WORDBOOK_IMPORT_LOOKUP_BATCH_SIZE = 1_000;
export const WORDBOOK_IMPORT_MAX_ROWS = 20_000;
export const WORDBOOK_IMPORT_PREVIEW_LEASE_MS = 15 * 60_000;

export const VOCAB_CHOICE_GENERATION_QUEUE_NAME = 'vocab-choice-generation';
export const VOCAB_CHOICE_OPTION_KEYS = ['A', 'B', 'C', 'D'] as const;
/** Favourite words are studied like a wordbook, under this identifier. */
export const WORDBOOK_FAVORITES_STUDY_BOOK_ID = 'wordbook-favorites';

export type WordbookImportSourceRow = {
  rowNumber: number;
  displayText: string;
  importedDefinition: string;
  bookTitle: string;
  chapter: string;
  cnOption1: string;
  cnOption2: string;
  cnOption3: string;
  ruOption1: string;
  ruOption2: string;
  ruOption3: string;
  exampleSourceText: string;
  exampleTargetText: string;
};

export type WordbookImportRowIssue = {
  rowNumber: number;
  /** The member of the row that is concerned, or what the dictionary made of its words. */
  field: Exclude<keyof WordbookImportSourceRow, 'rowNumber'> | 'tokens' | 'stress';
  code: string;
  message: string;
  severity: 'error' | 'warning';
};

export type WordbookImportItemType = 'word' | 'phrase';
/** Usable only with the status "resolved". */
type StressResolution = { status: string; resolvedStress: string };

/**
 * Depends on the import's id alone, so asking twice for the same import gives the same job id. The
 * queue's name in front keeps it apart from the commit job of that import.
 */
export function wordbookImportPreviewJobId(importId: string): string {
  return `${WORDBOOK_IMPORT_PREVIEW_QUEUE_NAME}-${importId}`;
}

export function wordbookImportCommitJobId(importId: string): string {
  return `${WORDBOOK_IMPORT_COMMIT_QUEUE_NAME}-${importId}`;
}

export function wordbookImportChunks<Item>(items: readonly Item[], batchSize: number): Item[][] {
  // A size of 0 would make the count infinite or NaN, and 0.5 would cut some empty batches, so
  // both are refused before the division.
  if (!Number.isInteger(batchSize) || batchSize < 1) throw new Error('wordbook-import-invalid-batch-size');
  const count = Math.ceil(items.length / batchSize);
  return Array.from({ length: count }, (_, place) => items.slice(place * batchSize, (place + 1) * batchSize));
}

type LessonPlace = { unit?: string | null; section?: string | null };

/** Items of the same unit make a lesson; without units, those of the same section. */
export function wordbookLessonIdentity(place: LessonPlace) {
  const unit = place.unit?.trim() || null;
  const section = place.section?.trim() || null;
  // The prefix keeps a unit and a section of the same name apart. The section is returned but
  // isn't part of the key, so two sections of unit «1» share the lesson unit:1.
  if (unit) return { key: `unit:${encodeURIComponent(unit)}`, label: unit, unit, section };
  if (section) return { key: `section:${encodeURIComponent(section)}`, label: section, unit, section };
  return { key: 'ungrouped', label: '未分课次', unit, section };
}

export function inferWordbookImportItemType(text: string): WordbookImportItemType {
  // A text in which no token is found counts as a word too.
  return extractRussianLookupTokens(text).length > 1 ? 'phrase' : 'word';
}

export function normalizeWordbookImportDisplayText(text: string): string {
  return text.normalize('NFC').trim();
}

/** The stress that the row itself shows: «замо́к», or «ёлка», whose «ё» is always stressed. */
export function wordbookImportSourceStress(itemType: WordbookImportItemType, text: string): string | null {
  // Composing must come first: «е» followed by a separate diaeresis becomes the single letter «ё»,
  // which the next line looks for.
  const displayText = normalizeWordbookImportDisplayText(text);
  const isStressed = hasRussianStressMark(displayText) || /ё/i.test(displayText);
  return itemType === 'word' && isStressed ? displayText : null;
}

/** The stress that the imported word gets: an administrator's own, else the dictionary's for this very word. */
export function effectiveWordbookImportStress(item: {
  itemType: WordbookImportItemType;
  displayText: string;
  stressOverride?: string | null;
  stressResolution?: StressResolution | null;
}): string | null {
  if (item.itemType !== 'word') return null;
  const override = normalizeWordbookImportDisplayText(item.stressOverride ?? '');
  // An override isn't compared with the imported word, so it may differ from it in spelling. One
  // of blanks alone was trimmed to nothing and counts as absent.
  if (override) return override;
  if (item.stressResolution?.status !== 'resolved') return null;
  const resolved = normalizeWordbookImportDisplayText(item.stressResolution.resolvedStress);
  // Lookup forms are compared, so «ёлка» is accepted for «Елка», while «ёлки» gives null. The test
  // for an empty text below matters when both forms are empty and would count as equal.
  const isSameWord = normalizeRussianLookupText(resolved) === normalizeRussianLookupText(item.displayText);
  return isSameWord && resolved ? resolved : null;
}

export function importRowError(
  rowNumber: number,
  field: WordbookImportRowIssue['field'],
  code: string,
  message: string,
  severity: WordbookImportRowIssue['severity'] = 'error',
): WordbookImportRowIssue {
  return { rowNumber, field, code, message, severity };
}

/** All that is wrong with a row. The title may stand in the form beside the spreadsheet. */
export function validateWordbookImportSourceRow(
  row: WordbookImportSourceRow,
  formBookTitle = '',
): WordbookImportRowIssue[] {
  const issues: WordbookImportRowIssue[] = [];
  // Adds the row's number and the prefix of the code. The severity is left at its default, so
  // every issue from this function is an error.
  const report = (field: WordbookImportRowIssue['field'], code: string, message: string) =>
    issues.push(importRowError(row.rowNumber, field, `wordbook-import-${code}`, message));
  const isFilled = (text: string) => text.trim() !== '';

  if (!isFilled(row.displayText)) report('displayText', 'display-text-required', 'B 列俄语不能为空。');
  if (!isFilled(row.importedDefinition)) {
    report('importedDefinition', 'definition-required', 'C 列汉译不能为空。');
  }
  if (!isFilled(row.chapter)) report('chapter', 'chapter-required', 'E 列章节不能为空。');
  // The form's title only silences this issue; it isn't written into the row.
  if (!isFilled(row.bookTitle) && !isFilled(formBookTitle)) {
    report('bookTitle', 'book-title-required', 'D 列书名或表单词书标题至少填写一个。');
  }

  const options = [row.cnOption1, row.cnOption2, row.cnOption3, row.ruOption1, row.ruOption2, row.ruOption3];
  // All six or none: with one to five filled, a single issue is put on cnOption1, whichever of
  // them is empty.
  if (options.some(isFilled) && !options.every(isFilled)) {
    report('cnOption1', 'choice-config-incomplete', '中文选项1-3 和俄文选项1-3 必须同时填写。');
  }

  const hasSource = isFilled(row.exampleSourceText);
  // Two filled or two empty texts are equal here and pass; otherwise the issue goes to the empty
  // one, where the text has to be added.
  if (hasSource !== isFilled(row.exampleTargetText)) {
    const emptyField = hasSource ? 'exampleTargetText' : 'exampleSourceText';
    report(emptyField, 'example-pair-incomplete', '例句俄文与例句汉译必须同时填写。');
  }
  return issues;
}

/** What the dictionary didn't know of a row, or knew more than once. */
export function wordbookImportInspectionErrors(
  rowNumber: number,
  { missingTokens }: { missingTokens: string[] },
  { status, candidateCount }: StressResolution & { candidateCount: number },
  reportsMissingStress: boolean,
): WordbookImportRowIssue[] {
  const issues: WordbookImportRowIssue[] = [];
  if (missingTokens.length > 0) {
    const message = `词典缺少：${missingTokens.join('、')}`;
    issues.push(importRowError(rowNumber, 'tokens', 'wordbook-import-missing-dictionary-token', message));
  }
  // The flag alone decides whether to warn. The status only shapes the code, as «not_found»
  // becomes wordbook-import-stress-not-found; the message stays the same.
  if (reportsMissingStress) {
    const code = `wordbook-import-stress-${status.replaceAll('_', '-')}`;
    issues.push(importRowError(rowNumber, 'stress', code, '未找到可用重音，可在预览中修正。', 'warning'));
  }
  if (candidateCount > 1) {
    const message = `关联到 ${candidateCount} 个词典候选，请核对重音。`;
    const code = 'wordbook-import-stress-multiple-candidates';
    issues.push(importRowError(rowNumber, 'stress', code, message, 'warning'));
  }
  return issues;
}
