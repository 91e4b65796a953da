/*
 * Checks how an explanation section becomes bullets: collocations are split at semicolons, and
 * examples come from the senses when there are any, else from the section's own items.
 */
import { getAiExplanationDisplayItems } from './aiExplanation';

test('an AI explanation lists its collocations one by one, and its own examples for each sense', () => {
  const senseExamples = [
    { sourceText: ' Я дома. ', targetText: '我在家。' },
    { sourceText: '', targetText: ' ' },
  ];
  // The trailing "；" and space must not yield an empty bullet.
  const collocations = { title: '常用接格或固定搭配', items: ['идти домой；быть дома; ', 'дом отдыха'] };
  expect(getAiExplanationDisplayItems(collocations, senseExamples)).toEqual([
    'идти домой',
    'быть дома',
    'дом отдыха',
  ]);
  expect(getAiExplanationDisplayItems({ title: '例句', items: ['x'] }, senseExamples)).toEqual([
    'Я дома. / 我在家。',
  ]);
  expect(getAiExplanationDisplayItems({ title: '例句', items: ['x'] })).toEqual(['x']);
});
