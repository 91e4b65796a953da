/*
 * Draws one cue: its Russian text, split into words that open when pressed, and below it the
 * Chinese text if translations are shown. Each row reports its measured height, from which the
 * panel works out where the rows stand. The spoken cue in sight gets words with a button role;
 * other cues in sight keep plain text with a press handler.
 */
import { memo, type Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PressableText } from '@/ui/text/PressableText';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import { getReadingFontWeight, writeInReadingFont } from '../display/readingFont';
import { getReadingTint } from '../display/readingTint';
import type { PodcastSubtitleCue } from '../readingRecords';
import { preparePodcastDisplayCues } from './podcastCues';

export type SubtitleLook = Omit<ReadingDisplayPreferences, 'backgroundColor'> & { showTranslations: boolean };

/**
 * These props are compared one by one by memo, so a row is skipped only while the cue object, the
 * look and both callbacks stay the same.
 */
type SubtitleCueProps = SubtitleLook & {
  cue: PodcastSubtitleCue;
  isActive: boolean;
  /** Words that nobody sees need not be pressed. */
  isInSight: boolean;
  onOpenWord: (word: string) => void;
  /**
   * Heights are stored under cue.index and not under the place in the list, so the caller must
   * look them up by the same number.
   */
  onHeight: (cueIndex: number, height: number) => void;
  ref?: Ref<View>;
};

/** One line of an episode. Without anything to show it is an empty row, so that all rows can be counted. */
export const SubtitleCue = memo(function SubtitleCue({
  cue,
  isActive,
  isInSight,
  onOpenWord,
  onHeight,
  ref,
  showTranslations,
  textColor,
  textSize,
  fontFamily,
}: SubtitleCueProps) {
  // The function works on lists: one cue goes in and one comes out, which the ! relies on. For
  // “Из-за д’Артаньяна!” the words are Из-за and д’Артаньяна; the space and the mark come as text
  // between them.
  const { cleanRussianText, cleanChineseText, russianTokens } = preparePodcastDisplayCues([cue])[0]!;
  const { accent } = getReadingTint(textColor);
  const color = isActive ? accent : textColor;
  const hasRussian = cleanRussianText !== '';
  // With neither text the row also loses its padding, so it takes up no height but is still
  // measured.
  const hasChinese = showTranslations && cleanChineseText !== '';
  // One point smaller than the Russian, but never below 14: a size of 18 gives 17, and 14 stays
  // 14.
  const chineseSize = Math.max(14, textSize - 1);
  // As in articles, the keyboard reaches the words of the spoken line.
  const isReachable = isActive && isInSight;
  // Another component type makes React mount the words again when the cue becomes reachable or
  // stops being so, so a word must not hold state that has to last.
  const Word = isReachable ? PressableText : Text;

  return (
    <View
      ref={ref}
      onLayout={({ nativeEvent }) => onHeight(cue.index, nativeEvent.layout.height)}
      style={[(hasRussian || hasChinese) && styles.cue, !isActive && styles.dim]}
    >
      {hasRussian && (
        <Text
          style={{
            color,
            fontFamily,
            fontSize: textSize,
            fontWeight: getReadingFontWeight(fontFamily, '700'),
            lineHeight: Math.round(textSize * 1.45),
          }}
        >
          {russianTokens.map(({ kind, text }, place) =>
            kind === 'text' ? (
              writeInReadingFont(fontFamily, text)
            ) : (
              <Word
                key={place}
                role={isReachable ? 'button' : undefined}
                aria-label={isReachable ? `查看单词 ${text}` : undefined}
                onPress={isInSight ? () => onOpenWord(text) : undefined}
                style={{ fontWeight: getReadingFontWeight(fontFamily, '800') }}
              >
                {writeInReadingFont(fontFamily, text)}
              </Word>
            ),
          )}
        </Text>
      )}
      {hasChinese && (
        <StaticSelectableText
          text={cleanChineseText}
          style={{
            color,
            fontFamily,
            fontSize: chineseSize,
            fontWeight: getReadingFontWeight(fontFamily, '700'),
            lineHeight: Math.round(chineseSize * 1.55),
            opacity: isActive ? 0.86 : 0.66,
          }}
        />
      )}
    </View>
  );
});

/**
 * The dimming covers the whole row and multiplies with the translation's own opacity: a cue that
 * is not spoken shows its Chinese at 0.48 × 0.66, about 0.32.
 */
const styles = StyleSheet.create({
  // The distance to the next cue belongs to the row, which is measured.
  cue: { gap: 6, paddingBottom: 24 },
  dim: { opacity: 0.48 },
});
