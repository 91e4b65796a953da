/*
 * Turns placed spans into nested `Text` runs: the outer run carries the span's marks, the inner
 * ones the words with their highlight and press handler. `resolveReadingTokenHighlight` decides
 * for each word whether its segment is active and whether it is the spoken word, and that answer
 * picks both the style and the component.
 */
import { StyleSheet, Text } from 'react-native';

import { PressableText } from '@/ui/text/PressableText';
import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import { getReadingFontWeight, writeInReadingFont } from '../display/readingFont';
import { getReadingTint } from '../display/readingTint';
import type { PlacedReadingSpan } from './placeReadingWords';
import { resolveReadingTokenHighlight, type SpokenReadingWord } from './resolveReadingTokenHighlight';

type ReadingMarkedTextProps = Pick<ReadingDisplayPreferences, 'textColor' | 'fontFamily'> & {
  spans: PlacedReadingSpan[];
  activeSegmentIndex: number | undefined;
  activeWord: SpokenReadingWord | null | undefined;
  onWordPress?: (word: string) => void;
};

/** The runs of a text. They stand inside a `Text` that gives them font, size and colour. */
export function ReadingMarkedText({
  spans,
  activeSegmentIndex,
  activeWord,
  textColor,
  fontFamily,
  onWordPress,
}: ReadingMarkedTextProps) {
  const tint = getReadingTint(textColor);
  const activeStyle = { color: tint.accent };
  // Repeats the accent colour, so the spoken word differs from the rest of its sentence only by
  // its background.
  const spokenStyle = { ...activeStyle, backgroundColor: tint.spokenWord, borderRadius: 5 };

  return spans.map(({ marks, tokens }, spanPlace) => {
    const isBold = marks.includes('bold');
    // Words outside bold spans are a step heavier than the punctuation around them, 700 against
    // 500; in a bold span both are 900.
    const wordStyle = { fontWeight: getReadingFontWeight(fontFamily, isBold ? '900' : '700') };
    return (
      <Text
        key={spanPlace}
        style={[
          { fontWeight: getReadingFontWeight(fontFamily, isBold ? '900' : '500') },
          marks.includes('italic') && styles.italic,
          marks.includes('strike') && styles.strike,
        ]}
      >
        {tokens.map(({ text, word }, tokenPlace) => {
          // For display only: the highlight check, the label and `onWordPress` all get the token's
          // own `text`.
          const shownText = writeInReadingFont(fontFamily, text);
          // A bare string takes the style of the span around it and needs no key.
          if (!word) return shownText;
          const { segmentActive, currentWordActive } = resolveReadingTokenHighlight({
            ...word,
            tokenText: text,
            activeSegmentIndex,
            activeWord,
          });
          // Buttons for all words would be too many for the keyboard: those of the spoken sentence are enough.
          const isButton = segmentActive && onWordPress !== undefined;
          // Only the component and its role change here. `onPress` is given to both kinds, so
          // words outside the spoken sentence can be tapped too.
          const Word = isButton ? PressableText : Text;
          return (
            <Word
              key={tokenPlace}
              role={isButton ? 'button' : undefined}
              aria-label={isButton ? `查看单词 ${text}` : undefined}
              onPress={onWordPress && (() => onWordPress(text))}
              style={[wordStyle, segmentActive && activeStyle, currentWordActive && spokenStyle]}
            >
              {shownText}
            </Word>
          );
        })}
      </Text>
    );
  });
}

const styles = StyleSheet.create({
  italic: { fontStyle: 'italic' },
  strike: { textDecorationLine: 'line-through' },
});
