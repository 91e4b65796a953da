/*
 * Checks that definitions are gathered by section, put in order and titled, and that a list
 * without sections gets no title.
 */
import { groupDefinitionSections } from './definitionSections';

test('definitions stand under their sections, in the sections’ order, the others last', () => {
  // Leaving out the marker leaves out the whole section. The source label is the same throughout
  // and shows only where the part of speech has no Chinese name, as with "gerund".
  const define = (text: string, marker?: string, order = 0, partOfSpeech?: string) => ({
    text,
    senseSection: marker === undefined ? undefined : { marker, order, partOfSpeech, sourceLabel: '口语' },
  });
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
  expect(groupDefinitionSections([define('灶')])).toEqual([
    { key: 'ungrouped', definitions: [define('灶')] },
  ]);
});
