import { startTransition, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ReadingRichTextDocument, ReadingTranslationSegment } from '@/contracts';
import { useDictionaryDetailSheet } from '@/dictionary';
import { colors } from '@/ui/designTokens';
import type { ReadingDisplayPreferences } from '../display/readingDisplayPreferences';
import { DEFAULT_READING_TEXT_SIZE } from '../display/readingTextSize';
import {
  buildReadingPlaybackBlocks,
  getReadingPlaybackBlockTranslation,
  type ReadingPlaybackBlock,
  type ReadingSegmentation,
} from '../readingPlaybackBlocks';
import { ReadingBlock, type ReadingBlockProps } from './ReadingBlock';
import type { SpokenReadingWord } from './resolveReadingTokenHighlight';

type ReadingRichTextRendererProps = Partial<Omit<ReadingDisplayPreferences, 'backgroundColor'>> &
  Pick<ReadingBlockProps, 'onSegmentPlace'> & {
    content: ReadingRichTextDocument;
    segmentation?: ReadingSegmentation;
    /** 0 for a text without a title. */
    firstSegmentIndex?: number;
    activeSegmentIndex?: number;
    activeWord?: SpokenReadingWord | null;
    translationSegments?: ReadingTranslationSegment[];
    showTranslations?: boolean;
    /** In place of looking the word up. */
    onWordPress?: (word: string) => void;
  };

/** So many blocks fill a screen, and are drawn without a pause that can be felt. */
const BLOCKS_AT_A_TIME = 12;

/** An article's text: it follows the voice, and opens each word in the dictionary. */
export function ReadingRichTextRenderer({
  content,
  segmentation = 'paragraph',
  firstSegmentIndex = 1,
  ...list
}: ReadingRichTextRendererProps) {
  // In a component without hooks of its own, which would keep the compiler from holding on to the blocks: each
  // new one would be drawn anew.
  const blocks = buildReadingPlaybackBlocks(content, segmentation, firstSegmentIndex);
  return <ReadingBlockList blocks={blocks} segmentation={segmentation} {...list} />;
}

type ReadingBlockListProps = Omit<
  ReadingRichTextRendererProps,
  'content' | 'segmentation' | 'firstSegmentIndex'
> & { blocks: ReadingPlaybackBlock[]; segmentation: ReadingSegmentation };

function ReadingBlockList({
  blocks,
  segmentation,
  activeSegmentIndex,
  activeWord,
  translationSegments = [],
  showTranslations = true,
  textColor = colors.espresso,
  textSize = DEFAULT_READING_TEXT_SIZE,
  fontFamily,
  onWordPress,
  onSegmentPlace,
}: ReadingBlockListProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const shownCount = useGrowingCount(blocks.length);
  const translations = blocks.map(({ segments }) =>
    showTranslations ? getReadingPlaybackBlockTranslation(segments, translationSegments, segmentation) : '',
  );

  function lookUp(word: string) {
    const q = word.trim();
    if (q) openDictionaryDetail({ q });
  }

  return (
    <View style={styles.blocks}>
      {blocks.slice(0, shownCount).map((block, place) => {
        const isActive = block.segments.some(({ segmentIndex }) => segmentIndex === activeSegmentIndex);
        return (
          <ReadingBlock
            key={place}
            playbackBlock={block}
            translation={translations[place] ?? ''}
            activeSegmentIndex={isActive ? activeSegmentIndex : undefined}
            spokenWordIndex={isActive ? activeWord?.wordIndex : undefined}
            spokenText={isActive ? activeWord?.text : undefined}
            textColor={textColor}
            textSize={textSize}
            fontFamily={fontFamily}
            onWordPress={onWordPress ?? lookUp}
            onSegmentPlace={onSegmentPlace}
          />
        );
      })}
    </View>
  );
}

/** The first screen of a long text stands at once, the rest follows while it is read. */
function useGrowingCount(total: number): number {
  const [count, setCount] = useState(BLOCKS_AT_A_TIME);
  useEffect(() => {
    if (count >= total) return;
    const timer = setTimeout(() => startTransition(() => setCount(count + BLOCKS_AT_A_TIME)));
    return () => clearTimeout(timer);
  }, [count, total]);
  return count;
}

const styles = StyleSheet.create({ blocks: { gap: 12 } });
