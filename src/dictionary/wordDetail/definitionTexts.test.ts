/*
 * Checks how a definition's text is cut at its Russian hints, and how definitions are paired with
 * the examples of their sense.
 */
import { collectDefinitionTexts, splitDefinitionText } from './definitionTexts';

// Square brackets mark the hints among the expected pieces. "(人)" and "(复数)" hold no Cyrillic
// letter, so they stay part of the main text.
test.each([
  { text: '读(что)完', pieces: ['读', '[(что)]', '完'] },
  { text: '(кого-что)等(人)', pieces: ['[(кого-что)]', '等(人)'] },
  { text: '书(复数)', pieces: ['书(复数)'] },
])('$text has the pieces $pieces', ({ text, pieces }) => {
  const shown = splitDefinitionText(text).map((piece) =>
    piece.type === 'russianHint' ? `[${piece.text}]` : piece.text,
  );
  expect(shown).toEqual(pieces);
});

test('each definition has the examples of its sense, and one that says nothing is left out', () => {
  // "一、" is empty once formatted and is dropped. "锁" has no sense key and gets no examples, not
  // even the one that lacks a key as well.
  const definitions = [
    { text: '城堡', wordSenseStableKey: 'castle' },
    { text: '一、', wordSenseStableKey: 'empty' },
    { text: '锁' },
  ];
  const examples = [{ source: 'Старый замок.', wordSenseStableKey: 'castle' }, { source: 'Замок на двери.' }];
  expect(collectDefinitionTexts([{ definitions }], examples)).toMatchObject([
    { text: '城堡', examples: [examples[0]] },
    { text: '锁', examples: [] },
  ]);
});
