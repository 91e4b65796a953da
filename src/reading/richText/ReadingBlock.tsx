/*
 * Draws one block of a reading text with its translation below it, and reports where the block's
 * segments stand. `placeReadingWords` matches the block's spans to its segments, and
 * `ReadingMarkedText` turns the result into runs that go into whichever shell `renderBlock` picks,
 * so lighting and tapping work alike in a heading, list item, quotation or paragraph. Places
 * travel the other way: React calls the outer view's ref, and `tellPlaces` turns that into one
 * `onSegmentPlace` call for each segment.
 */
import { memo, useRef } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';

import { colors } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import { getReadingTextMetrics } from '../display/readingTextSize';
import { getReadingFontWeight } from '../display/readingFont';
import { getReadingTint } from '../display/readingTint';
import type { ReadingPlaybackBlock } from '../readingPlaybackBlocks';
import { placeReadingWords } from './placeReadingWords';
import { ReadingMarkedText } from './ReadingMarkedText';

export type ReadingBlockProps = Omit<ReadingDisplayPreferences, 'backgroundColor'> & {
  playbackBlock: ReadingPlaybackBlock;
  /** Empty when there is none to show. */
  translation: string;
  /** The segment being spoken, if this block holds it. */
  activeSegmentIndex: number | undefined;
  /**
   * Counted from 0 within the active segment. It lights a word only together with
   * `activeSegmentIndex` and `spokenText`; if one of the three is undefined, no word is lit.
   */
  spokenWordIndex: number | undefined;
  spokenText: string | undefined;
  onWordPress: (word: string) => void;
  /** Hands over where each segment stands, for those who scroll to it. */
  onSegmentPlace?: (segmentIndex: number, place: SegmentPlace | null) => void;
};

/** Lines can't be measured: a segment takes as much of its block's text as it has of the letters. */
export type SegmentPlace = {
  /**
   * The outer view, translation included.
   */
  block: View;
  /** Without the translation below it. */
  text?: View | null;
  /** Shares of the text. */
  from: number;
  /**
   * One segment's `to` is the next one's `from`, so the shares cover the text without a gap.
   */
  to: number;
  wordCount: number;
};

/**
 * Takes numbers in place of the spoken word's record, which is new at every tick: so each new word costs the
 * drawing of its own block alone.
 */
export const ReadingBlock = memo(function ReadingBlock({
  playbackBlock: { block, segments },
  translation,
  activeSegmentIndex,
  spokenWordIndex,
  spokenText,
  textColor,
  textSize,
  fontFamily,
  onWordPress,
  onSegmentPlace,
}: ReadingBlockProps) {
  const { bodyLineHeight, headingLineHeight, headingSize, listMarkerSize } = getReadingTextMetrics(textSize);
  const { accent, quotation } = getReadingTint(textColor);
  const textView = useRef<View>(null);
  const isActive = activeSegmentIndex !== undefined;
  // Compared with undefined because 0 is the index of a segment's first word, which a plain truth
  // test would drop.
  const activeWord =
    isActive && spokenWordIndex !== undefined && spokenText !== undefined
      ? { segmentIndex: activeSegmentIndex, wordIndex: spokenWordIndex, text: spokenText }
      : undefined;

  const bodyStyle: TextStyle = {
    color: textColor,
    fontFamily,
    fontSize: textSize,
    lineHeight: bodyLineHeight,
  };
  // Carries weights and highlights but no size of its own, so the `Text` or `Heading` that
  // `renderBlock` puts around it must set that.
  const text = (
    <ReadingMarkedText
      spans={placeReadingWords(block.spans, segments)}
      activeSegmentIndex={activeSegmentIndex}
      activeWord={activeWord}
      textColor={textColor}
      fontFamily={fontFamily}
      onWordPress={onWordPress}
    />
  );

  function renderBlock() {
    switch (block.type) {
      case 'heading':
        return (
          <Heading style={[bodyStyle, { fontSize: headingSize, lineHeight: headingLineHeight }]}>
            {text}
          </Heading>
        );
      case 'listItem': {
        // Comes last in the marker's style list, so its colour and size win over `bodyStyle`. The
        // line height stays that of the body, which keeps the marker level with the item's first
        // line.
        const markerStyle: TextStyle = {
          color: isActive ? accent : textColor,
          fontSize: listMarkerSize,
          fontWeight: getReadingFontWeight(fontFamily, '900'),
        };
        return (
          <View style={styles.listItem}>
            <Text style={[bodyStyle, styles.marker, markerStyle]}>
              {block.ordered ? `${block.index}.` : '•'}
            </Text>
            <Text style={[bodyStyle, styles.listText]}>{text}</Text>
          </View>
        );
      }
      case 'blockquote':
        return (
          <View
            style={[
              styles.quotation,
              { backgroundColor: quotation, borderLeftColor: isActive ? accent : colors.clayLine },
            ]}
          >
            <Text style={bodyStyle}>{text}</Text>
          </View>
        );
      default:
        return <Text style={bodyStyle}>{text}</Text>;
    }
  }

  // React calls this with the view when it is attached and with null when it is detached; null is
  // passed on for each segment, so the receiver can let go of the place. A changed function
  // identity also makes React call the old one with null and then the new one with the view, so
  // null doesn't prove that the block is gone. `textView` is already filled on mounting, because
  // the refs of children are attached before those of their parent.
  function tellPlaces(block: View | null) {
    const total = segments.reduce((sum, { sourceText }) => sum + sourceText.length, 0);
    let count = 0;
    for (const { segmentIndex, sourceText, wordStartIndex, wordEndIndex } of segments) {
      // Read before the segment's own letters are added, while `to` is read after. Segments of 30
      // and 10 letters give 0 to 0.75 and 0.75 to 1.
      const from = count / total;
      count += sourceText.length;
      onSegmentPlace?.(
        segmentIndex,
        block && {
          block,
          text: textView.current,
          from,
          to: count / total,
          wordCount: wordEndIndex - wordStartIndex,
        },
      );
    }
  }

  // One step smaller than the text but not below 14: a text size of 18 gives 17 with a line height
  // of 28, and a text size of 14 stays at 14.
  const translationSize = Math.max(14, textSize - 1);
  return (
    <View ref={tellPlaces} style={styles.group}>
      <View ref={textView}>{renderBlock()}</View>
      {translation !== '' && (
        <StaticSelectableText
          text={translation}
          style={[
            styles.translation,
            {
              color: textColor,
              fontFamily,
              fontSize: translationSize,
              fontWeight: getReadingFontWeight(fontFamily, '500'),
              lineHeight: Math.round(translationSize * 1.65),
            },
          ]}
        />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  group: { gap: 7 },
  listItem: { flexDirection: 'row' },
  marker: { minWidth: 22 },
  listText: { flex: 1 },
  quotation: { borderLeftWidth: 4, borderRadius: 10, paddingHorizontal: 12, paddingVertical: 10 },
  translation: { opacity: 0.66 },
});
