import { formatGrammarRelationDisplay, formatGrammarTableLabel } from './grammarLabels';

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

test.each([
  { relation: ['в_сов', 'INFN', 'imperfective'], shown: '未完成体 · 动词' },
  { relation: ['в_сов', 'ГЛАГОЛ'], shown: '完成体 · 动词' },
  { relation: ['owner', undefined], shown: 'owner · 未知词类' },
] as const)('the relation $relation reads «$shown»', ({ relation: [type, partOfSpeech, aspect], shown }) => {
  expect(formatGrammarRelationDisplay(type, partOfSpeech, aspect)).toBe(shown);
});
