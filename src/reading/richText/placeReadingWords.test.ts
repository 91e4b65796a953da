/*
 * Checks the two steps behind word highlighting: numbering words by segment in
 * `placeReadingWords`, and comparing a numbered word with the spoken one in
 * `resolveReadingTokenHighlight`.
 */
import { buildReadingPlaybackBlocks } from '../readingPlaybackBlocks';
import { placeReadingWords } from './placeReadingWords';
import { resolveReadingTokenHighlight } from './resolveReadingTokenHighlight';

const text = (value: string, bold = false) => ({
  type: 'text' as const,
  text: value,
  marks: bold ? [{ type: 'bold' as const }] : [],
});

// «за» and «мок» are two tokens of one word, so both carry 1:1 and the count goes on with 1:2. The
// hard break opens segment 2, where counting starts again at 0, and the dash takes no number.
test('words are numbered in their segment, across its runs; one that is bold in part is still one', () => {
  const [playback] = buildReadingPlaybackBlocks({
    type: 'doc',
    content: [
      {
        type: 'paragraph',
        content: [
          text('Это '),
          text('за', true),
          text('мок, а '),
          text('то', true),
          { type: 'hardBreak' },
          text('– дом.'),
        ],
      },
    ],
  });
  const words = placeReadingWords(playback!.block.spans, playback!.segments).flatMap(({ tokens }) =>
    tokens.flatMap(({ text: piece, word }) =>
      word ? [`${piece} ${word.segmentIndex}:${word.segmentWordIndex}`] : [],
    ),
  );
  expect(words).toEqual(['Это 1:0', 'за 1:1', 'мок 1:1', 'а 1:2', 'то 1:3', 'дом 2:0']);
});

const spoken = { segmentIndex: 2, wordIndex: 1, text: 'Ёлка' };

// The first row matches despite the small letter and the «е» for «ё». Each other row breaks one
// condition: the word itself, its place in the segment, or the segment, which alone puts out both
// lights.
test.each([
  { tokenText: 'елка', segmentIndex: 2, segmentWordIndex: 1, lit: [true, true] },
  { tokenText: 'дом', segmentIndex: 2, segmentWordIndex: 1, lit: [true, false] },
  { tokenText: 'ёлка', segmentIndex: 2, segmentWordIndex: 3, lit: [true, false] },
  { tokenText: 'ёлка', segmentIndex: 3, segmentWordIndex: 1, lit: [false, false] },
])(
  'while «Ёлка» is spoken, $tokenText at $segmentIndex:$segmentWordIndex is lit: $lit',
  ({ lit, ...token }) => {
    const highlight = resolveReadingTokenHighlight({ ...token, activeSegmentIndex: 2, activeWord: spoken });
    expect([highlight.segmentActive, highlight.currentWordActive]).toEqual(lit);
  },
);
