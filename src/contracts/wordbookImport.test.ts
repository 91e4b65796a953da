/*
 * Pins down the rules for importing wordbook rows: which fields a faulty row is blamed for, what
 * the preview reports, how a word's type and stress are found, how lessons are keyed and how rows
 * are batched. The functions under test return plain values, so the cases compare an input with
 * its expected result and need no mocks. The row checks start from one valid row and overwrite
 * just the members that a case is about.
 */
import {
  effectiveWordbookImportStress,
  inferWordbookImportItemType,
  validateWordbookImportSourceRow,
  wordbookImportChunks,
  wordbookImportInspectionErrors,
  wordbookImportSourceStress,
  wordbookLessonIdentity,
  type WordbookImportSourceRow,
} from '@/contracts';

/**
 * Passes each check as it stands: all six options are empty and so are both example texts, and a
 * group that is wholly empty counts as consistent. A case that fills part of a group therefore
 * breaks exactly one rule.
 */
const complete: WordbookImportSourceRow = {
  rowNumber: 2,
  displayText: 'снег',
  importedDefinition: '雪',
  bookTitle: '冬天',
  chapter: '1',
  cnOption1: '',
  cnOption2: '',
  cnOption3: '',
  ruOption1: '',
  ruOption2: '',
  ruOption3: '',
  exampleSourceText: '',
  exampleTargetText: '',
};
const blank = { displayText: ' ', importedDefinition: '', bookTitle: '', chapter: '' };

// The expected fields stand in the order of the checks, chapter before bookTitle, because toEqual
// compares positions. Three Chinese options without Russian ones give a single issue, placed on
// cnOption1 although that one is filled.
test.each([
  { change: {}, fields: [] },
  { change: blank, fields: ['displayText', 'importedDefinition', 'chapter', 'bookTitle'] },
  { change: blank, formTitle: '冬天', fields: ['displayText', 'importedDefinition', 'chapter'] },
  { change: { cnOption1: '雨', cnOption2: '风', cnOption3: '冰' }, fields: ['cnOption1'] },
  { change: { exampleTargetText: '下雪了。' }, fields: ['exampleSourceText'] },
  { change: { exampleSourceText: 'Идёт снег.' }, fields: ['exampleTargetText'] },
])('a row with $change has issues in $fields', ({ change, formTitle, fields }) => {
  const issues = validateWordbookImportSourceRow({ ...complete, ...change }, formTitle);
  expect(issues.map(({ field }) => field)).toEqual(fields);
});

test('the preview names what the dictionary lacks, and where the stress is open', () => {
  const resolution = { status: 'not_found', resolvedStress: '', candidateCount: 2 };
  const issues = wordbookImportInspectionErrors(2, { missingTokens: ['снегг', 'идёт'] }, resolution, true);
  expect(issues.map(({ code, message }) => `${code} ${message}`)).toEqual([
    'wordbook-import-missing-dictionary-token 词典缺少：снегг、идёт',
    'wordbook-import-stress-not-found 未找到可用重音，可在预览中修正。',
    'wordbook-import-stress-multiple-candidates 关联到 2 个词典候选，请核对重音。',
  ]);
});

test.each([
  { text: 'замо́к', type: 'word', stress: 'замо́к' },
  { text: ' Ёлка', type: 'word', stress: 'Ёлка' },
  { text: 'снег', type: 'word', stress: null },
  { text: 'идёт снег', type: 'phrase', stress: null },
] as const)('«$text» is a $type that shows the stress $stress', ({ text, type, stress }) => {
  expect(inferWordbookImportItemType(text)).toBe(type);
  expect(wordbookImportSourceStress(type, text)).toBe(stress);
});

test.each([
  { resolvedStress: 'ёлка', stress: 'ёлка' },
  { resolvedStress: 'ёлки', stress: null },
  { resolvedStress: 'ёлка', status: 'ambiguous', stress: null },
  { resolvedStress: 'ёлки', stressOverride: ' е́лка ', stress: 'е́лка' },
])('«Елка» gets the stress $stress', ({ resolvedStress, status = 'resolved', stressOverride, stress }) => {
  // «Елка» matches the dictionary's «ёлка», but not the other form «ёлки»; an override skips this
  // comparison.
  const stressResolution = { status, resolvedStress };
  const item = { itemType: 'word', displayText: 'Елка', stressOverride, stressResolution } as const;
  expect(effectiveWordbookImportStress(item)).toBe(stress);
});

test.each([
  { unit: '单元 1', section: ' ', key: 'unit:%E5%8D%95%E5%85%83%201', label: '单元 1' },
  { unit: ' ', section: 'А', key: 'section:%D0%90', label: 'А' },
  { unit: null, section: '', key: 'ungrouped', label: '未分课次' },
])('the unit «$unit» and the section «$section» make the lesson $label', ({ key, label, ...place }) => {
  expect(wordbookLessonIdentity(place)).toMatchObject({ key, label });
});

test('rows are cut into batches', () => {
  // 1,001 / 500 is rounded up to 3 batches, and the last slice, from 1,000 to 1,500, finds one
  // row.
  const sizes = wordbookImportChunks(Array(1_001).fill(0), 500).map(({ length }) => length);
  expect(sizes).toEqual([500, 500, 1]);
  expect(wordbookImportChunks([], 500)).toEqual([]);
  expect(() => wordbookImportChunks([1], 0.5)).toThrow('wordbook-import-invalid-batch-size');
});
