import {
  createExamPaperPracticeCategoryKey,
  normalizeExamPaperCatalogTypes,
  normalizeExamPaperCustomPracticeCategory,
  normalizeExamPaperTagIds,
  parseExamPaperPracticeCategoryKey,
} from '@/contracts';

test('catalogue types come in the order of the catalogue', () => {
  expect(normalizeExamPaperCatalogTypes(['cloze', 'real', 'cloze'])).toEqual(['real', 'cloze']);
  expect(() => normalizeExamPaperCatalogTypes(['real', 'exam'])).toThrow('invalid-exam-paper-catalog-types');
});

test('a paper carries ten different tags at most', () => {
  const ids = Array.from({ length: 10 }, (_, place) => `t${place}`);
  expect(normalizeExamPaperTagIds([' t0 ', '', ...ids])).toEqual(ids);
  expect(() => normalizeExamPaperTagIds([...ids, 't10'])).toThrow('invalid-exam-paper-tag-ids');
});

test.each([
  { name: ' Ａ Ｂ ', expected: 'A B' },
  { name: '字'.repeat(20), expected: '字'.repeat(20) },
  { name: '𠮷'.repeat(20), expected: '𠮷'.repeat(20) },
  { name: '\u3000', expected: null },
])('the practice category "$name" is kept as $expected', ({ name, expected }) => {
  expect(normalizeExamPaperCustomPracticeCategory(name)).toBe(expected);
});

test('a practice category of 21 characters is too long', () => {
  expect(() => createExamPaperPracticeCategoryKey('grammar', '字'.repeat(21))).toThrow(
    'custom practice category must not exceed 20 characters',
  );
});

test.each([
  { key: 'grammar:default', category: 'grammar', name: null },
  { key: 'reading:custom:%E5%8A%A8%E8%AF%8D%20A', category: 'reading', name: '动词 A' },
] as const)('$key is written and read', ({ key, category, name }) => {
  expect(createExamPaperPracticeCategoryKey(category, name)).toBe(key);
  expect(parseExamPaperPracticeCategoryKey(key)).toEqual({ category, customPracticeCategory: name });
});

test.each([
  'grammar',
  ':custom:a',
  'exam:default',
  'grammar:custom:',
  'grammar:custom:%E5',
  'grammar:custom:a:default',
  `grammar:custom:${'a'.repeat(21)}`,
])('%s is no practice category', (key) => {
  expect(parseExamPaperPracticeCategoryKey(key)).toBeNull();
});
