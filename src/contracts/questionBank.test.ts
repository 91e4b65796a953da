import {
  createQuestionLibrarySourceId,
  normalizeQuestionLibraryNumericId,
  QUESTION_LIBRARY_ARTICLE_QUESTION_SHEET_KEYS,
  questionContentCategoryForSheetKey,
} from '@/contracts';

test.each([
  { cell: 7, id: '7' },
  { cell: ' 007.00 ', id: '7' },
  { cell: '120', id: '120' },
])('a spreadsheet cell $cell means $id', ({ cell, id }) => {
  expect(normalizeQuestionLibraryNumericId(cell)).toBe(id);
});

test.each(['0', '00.0', '7.5', '7.', '-7', '7e3', '', undefined])(
  'a spreadsheet cell %p is no id',
  (cell) => {
    expect(() => normalizeQuestionLibraryNumericId(cell)).toThrow('QUESTION_LIBRARY_INVALID_SOURCE_ID');
  },
);

test('only questions on an article are numbered within it', () => {
  const record = { sourceRecordId: 7, sourceArticleId: '3.0' };
  expect(createQuestionLibrarySourceId({ ...record, sheetKey: 'reading_question' })).toBe(
    'reading_question:3:7',
  );
  expect(createQuestionLibrarySourceId({ ...record, sheetKey: 'grammar' })).toBe('grammar:7');
  expect(QUESTION_LIBRARY_ARTICLE_QUESTION_SHEET_KEYS).toHaveLength(6);
});

test.each([
  { sheetKey: 'word_formation_question', category: 'word_formation' },
  { sheetKey: 'writing', category: 'writing' },
  { sheetKey: 'writing_article', category: undefined },
])('the sheet $sheetKey holds $category', ({ sheetKey, category }) => {
  expect(questionContentCategoryForSheetKey(sheetKey)).toBe(category);
});
