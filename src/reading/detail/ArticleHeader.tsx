/*
 * Draws the top of an article: the title, its translation, and one line with source and date. The
 * title is segment 0 of the spoken text, so it is highlighted and reports its place through the
 * same callback as the text below. Each part is left out when there is nothing to show in it.
 */
import { StyleSheet, Text, View } from 'react-native';

import { getReadingFontWeight } from '../display/readingFont';
import type { ReadingBlockProps } from '../richText/ReadingBlock';
import { ReadingHighlightedText } from '../richText/ReadingHighlightedText';
import type { SpokenReadingWord } from '../richText/resolveReadingTokenHighlight';
import {
  formatRussianNewsSourceSummary,
  getArticlePublishedDateText,
  resolveVisibleArticleTitleTranslation,
} from './articleHeaderTexts';
import type { ArticleReaderProps } from './ArticleReader';

type ArticleHeaderProps = Pick<ArticleReaderProps, 'article' | 'type' | 'look'> & {
  activeSegmentIndex: number | undefined;
  activeWord: SpokenReadingWord | null;
  onSegmentPlace: NonNullable<ReadingBlockProps['onSegmentPlace']>;
};

export function ArticleHeader({
  article,
  type,
  look: { textColor, fontFamily, showTranslations },
  activeSegmentIndex,
  activeWord,
  onSegmentPlace,
}: ArticleHeaderProps) {
  // An article shows its summary where news shows its source. Nothing to show is undefined in the
  // one case and may be an empty string in the other, so the checks below go by truthiness.
  const source = type === 'article' ? article.summary?.trim() : formatRussianNewsSourceSummary(article);
  const date = getArticlePublishedDateText(type, article.publishedAt);
  // A title of blanks counts as none. `ArticlePlayback` applies the same test to number the text
  // below, so the two must change together.
  const title = article.title.trim();
  // Without a title, segment 0 is the beginning of the text.
  const titleSegment = title && article.translationSegments?.find(({ segmentIndex }) => segmentIndex === 0);
  // The line under the title is passed along for comparison: a summary equal to the translation
  // keeps the translation from appearing as well.
  const titleTranslation = resolveVisibleArticleTitleTranslation({
    titleTranslation: titleSegment ? titleSegment.translationText : null,
    showTranslations,
    persistentChineseText: source,
  });
  const lineStyle = { color: textColor, fontFamily, fontWeight: getReadingFontWeight(fontFamily, '500') };

  // The ref callback is a new function at each drawing, so React calls the old one with null and
  // the new one with the block. `onSegmentPlace` therefore hears of the title again and again, and
  // gets null when it goes.
  return (
    <View style={styles.header}>
      {title !== '' && (
        <View ref={(block) => onSegmentPlace(0, block && { block, from: 0, to: 1, wordCount: 0 })}>
          <ReadingHighlightedText
            text={title}
            segmentIndex={0}
            activeSegmentIndex={activeSegmentIndex}
            activeWord={activeWord}
            textColor={textColor}
            fontFamily={fontFamily}
            style={styles.title}
          />
        </View>
      )}
      {titleTranslation && <Text style={[styles.translation, lineStyle]}>{titleTranslation}</Text>}
      {(source || date) && (
        <View style={styles.lines}>
          {source ? (
            <Text numberOfLines={1} style={[styles.line, styles.source, lineStyle]}>
              {source}
            </Text>
          ) : null}
          {date && <Text style={[styles.line, lineStyle]}>{date}</Text>}
        </View>
      )}
    </View>
  );
}

/**
 * Only `source` may shrink: a long one is cut to its single line while the date keeps its width.
 */
const styles = StyleSheet.create({
  header: { gap: 6 },
  title: { fontSize: 22, lineHeight: 30 },
  translation: { fontSize: 16, lineHeight: 25, opacity: 0.78 },
  lines: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  line: { fontSize: 15, lineHeight: 24, opacity: 0.72 },
  source: { flexShrink: 1 },
});
