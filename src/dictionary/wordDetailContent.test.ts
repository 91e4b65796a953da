/*
 * Checks the texts that a word's page is made of: table headings, relations between words, the
 * looked-up form, definitions by section and the items of an AI explanation. Inputs are small
 * literals built in each test, so no test depends on another.
 */
import type { GrammarStructuredDetail } from './dictionaryRecords';
import { formatGrammarRelationDisplay, formatGrammarTableLabel } from './grammarLabels';
import { buildLookupFormDisplay, formatLookupFormDisplay } from './lookupFormDisplay';
import { getAiExplanationDisplayItems, groupDefinitionSections } from './wordDetailContent';

// Codes joined by "|" and Russian abbreviations are both translated, and "none" adds nothing. A
// label with no known part comes back untouched, with its outer spaces and its bar.
test.each([
  { label: 'sing|nomn', shown: '单数 一格' },
  { label: 'none|gent', shown: '二格' },
  { label: ' прош. м. ', shown: '过去 阳性' },
  { label: 'прош. м. ед.', shown: '过去 阳性 单数' },
  { label: ' abc ', shown: ' abc ' },
  { label: 'abc|def', shown: 'abc|def' },
])('the table heading «$label» reads «$shown»', ({ label, shown }) => {
  expect(formatGrammarTableLabel(label)).toBe(shown);
});

// An aspect that is given wins over the one in the relation's type: "в_сов" alone reads 完成体, but
// 未完成体 together with "imperfective". An unknown type is shown as it stands, and a missing part of
// speech is named as unknown.
test.each([
  { relation: ['в_сов', 'INFN', 'imperfective'], shown: '未完成体 · 动词' },
  { relation: ['в_сов', 'ГЛАГОЛ'], shown: '完成体 · 动词' },
  { relation: ['owner', undefined], shown: 'owner · 未知词类' },
] as const)('the relation $relation reads «$shown»', ({ relation: [type, partOfSpeech, aspect], shown }) => {
  expect(formatGrammarRelationDisplay(type, partOfSpeech, aspect)).toBe(shown);
});

test.each([
  { form: 'слова', shown: 'gent/accs变格：слова' },
  { form: 'словом', shown: '词形变格：словом' },
  { form: 'Сло́во', shown: '' },
  { form: undefined, shown: '' },
])('looking up $form says «$shown»', ({ form, shown }) => {
  // "слова" is found in "gent" without its stress mark and in "accs" as the second form of a cell.
  // In "nomn" it is only half of a hyphenated form, which doesn't count.
  const rows = [
    { label: 'nomn', cells: ['сло́во', 'слова́-слова'] },
    { label: 'gent', cells: ['сло́ва', 'слов'] },
    { label: 'accs', cells: ['', 'слов / слова́'] },
  ];
  const groups = [{ key: 'cases', title: '', table: { columns: ['sing', 'plur'], rows } }];
  const detail = { sections: [{ key: 'forms', title: '', groups }] } as unknown as GrammarStructuredDetail;
  expect(formatLookupFormDisplay(buildLookupFormDisplay(detail, form, 'слово'))).toBe(shown);
});

test('definitions stand under their sections, in the sections’ order, the others last', () => {
  // A definition made without a marker has no section, which is what sends it to the last group.
  const define = (text: string, marker?: string, order = 0, partOfSpeech?: string) => ({
    text,
    senseSection: marker === undefined ? undefined : { marker, order, partOfSpeech, sourceLabel: '口语' },
  });
  // The two definitions of section II have different parts of speech, yet share a group, since
  // marker and order agree.
  const definitions = [
    define('烤', 'II', 2, 'gerund'),
    define('炉', 'I', 1, 'noun'),
    define('灶'),
    define('焙', 'II', 2),
  ];
  const list = groupDefinitionSections(definitions).map(({ title, definitions }) => [
    title,
    ...definitions.map(({ text }) => text),
  ]);
  expect(list).toEqual([
    ['I · 名词', '炉'],
    ['II · 口语', '烤', '焙'],
    ['其他释义', '灶'],
  ]);
  // A lone group without a section has nothing to be told apart from, so no title is expected.
  expect(groupDefinitionSections([define('灶')])).toEqual([
    { key: 'ungrouped', definitions: [define('灶')] },
  ]);
});

test('an AI explanation lists its collocations one by one, and its own examples for each sense', () => {
  // The first example has spaces to trim; the second is blank on both sides and must not yield an
  // item.
  const senseExamples = [
    { sourceText: ' Я дома. ', targetText: '我在家。' },
    { sourceText: '', targetText: ' ' },
  ];
  // Both the full-width and the plain semicolon part collocations, and the one at the end leaves
  // no empty item. The examples passed along don't affect this section.
  const collocations = { title: '常用接格或固定搭配', items: ['идти домой；быть дома; ', 'дом отдыха'] };
  expect(getAiExplanationDisplayItems(collocations, senseExamples)).toEqual([
    'идти домой',
    'быть дома',
    'дом отдыха',
  ]);
  // Under the title for examples, those of the senses take the place of the section's own items.
  expect(getAiExplanationDisplayItems({ title: '例句', items: ['x'] }, senseExamples)).toEqual([
    'Я дома. / 我在家。',
  ]);
  // With no sense examples to use, the section's own items are kept.
  expect(getAiExplanationDisplayItems({ title: '例句', items: ['x'] })).toEqual(['x']);
});
