import { tokenizeRussianText } from '@/contracts';
import {
  type ReadingPlaybackSegment,
  type ReadingTextSpan,
  tokenizeReadingTextSpan,
} from '../readingPlaybackBlocks';

/** A word can be tapped and lit; what stands between words can't. */
type PlacedReadingToken = {
  text: string;
  word?: {
    /** Absent for a word that no segment holds. */
    segmentIndex?: number;
    /** Counts the segment's words from 0. */
    segmentWordIndex: number;
  };
};

export type PlacedReadingSpan = Pick<ReadingTextSpan, 'marks'> & { tokens: PlacedReadingToken[] };

/** Cuts a block's text into its words, and tells of each which word of which segment it is. */
export function placeReadingWords(
  spans: ReadingTextSpan[],
  segments: Pick<ReadingPlaybackSegment, 'segmentIndex' | 'wordStartIndex' | 'wordEndIndex'>[],
): PlacedReadingSpan[] {
  const wordStarts = findWordStarts(spans.map(({ text }) => text).join(''));
  let position = 0;
  let wordPlace = -1;
  return spans.map((span) => ({
    marks: span.marks,
    tokens: tokenizeReadingTextSpan(span).map(({ kind, text }) => {
      // A word that is bold in part is two pieces here, yet one word to the speaker.
      while ((wordStarts[wordPlace + 1] ?? Infinity) <= position) wordPlace += 1;
      position += text.length;
      if (kind === 'text') return { text };
      const segment = segments.find(
        ({ wordStartIndex, wordEndIndex }) => wordStartIndex <= wordPlace && wordPlace < wordEndIndex,
      );
      const segmentWordIndex = segment ? wordPlace - segment.wordStartIndex : -1;
      return { text, word: { segmentIndex: segment?.segmentIndex, segmentWordIndex } };
    }),
  }));
}

function findWordStarts(text: string): number[] {
  const starts: number[] = [];
  let position = 0;
  for (const token of tokenizeRussianText(text)) {
    if (token.kind === 'word') starts.push(position);
    position += token.text.length;
  }
  return starts;
}
