/*
 * Draws a title with the same highlighting as the body by treating its text as a single bold span
 * that belongs to a single segment. It hands `ReadingMarkedText` no `onWordPress`, which is what
 * leaves the words without a press handler.
 */
import { type StyleProp, type TextStyle } from 'react-native';

import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import { placeReadingWords } from './placeReadingWords';
import { ReadingMarkedText } from './ReadingMarkedText';
import type { SpokenReadingWord } from './resolveReadingTokenHighlight';
import { Heading } from '@/ui/text/Heading';

type ReadingHighlightedTextProps = Pick<ReadingDisplayPreferences, 'textColor' | 'fontFamily'> & {
  text: string;
  segmentIndex: number;
  activeSegmentIndex?: number;
  activeWord?: SpokenReadingWord | null;
  style?: StyleProp<TextStyle>;
};

/** A title: one segment, whose words can't be tapped. */
export function ReadingHighlightedText({
  text,
  segmentIndex,
  activeSegmentIndex,
  activeWord,
  textColor,
  fontFamily,
  style,
}: ReadingHighlightedTextProps) {
  // The end is exclusive, so Infinity gives the segment each word from 0 on without the title's
  // words being counted first.
  const wholeText = { segmentIndex, wordStartIndex: 0, wordEndIndex: Infinity };
  return (
    <Heading style={[style, { color: textColor, fontFamily }]}>
      <ReadingMarkedText
        spans={placeReadingWords([{ text, marks: ['bold'] }], [wholeText])}
        activeSegmentIndex={activeSegmentIndex}
        activeWord={activeWord}
        textColor={textColor}
        fontFamily={fontFamily}
      />
    </Heading>
  );
}
