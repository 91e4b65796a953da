import {
  type ReadingRichTextDocument,
  type ReadingRichTextMark,
  type ReadingRichTextNode,
  type ReadingTranslationSegment,
  type RussianTextToken,
  splitReadableSegmentText,
  splitRussianNewsSentences,
  tokenizeRussianText,
} from '@/contracts';

export type ReadingTextSpan = { text: string; marks: ReadingRichTextMark['type'][] };

/** A paragraph, heading, quotation or list item as it is shown. */
export type ReadingRichTextBlock = { spans: ReadingTextSpan[] } & (
  | { type: 'paragraph' | 'blockquote' }
  | { type: 'heading'; level: number }
  /** `index` counts from 1 in its list. */
  | { type: 'listItem'; ordered: boolean; index: number }
);

/** What is spoken at a time: a line or a sentence. */
export type ReadingPlaybackSegment = {
  /** Counts through the whole document: from 1 after a title, which is 0. */
  segmentIndex: number;
  sourceText: string;
  /** Counts from 0 in the block. */
  wordStartIndex: number;
  /** The first word after the segment. */
  wordEndIndex: number;
};

export type ReadingPlaybackBlock = { block: ReadingRichTextBlock; segments: ReadingPlaybackSegment[] };

export type ReadingSegmentation = 'paragraph' | 'sentence';

export function tokenizeReadingTextSpan({
  text,
  marks,
}: ReadingTextSpan): (RussianTextToken & Pick<ReadingTextSpan, 'marks'>)[] {
  return tokenizeRussianText(text).map((token) => ({ ...token, marks }));
}

/**
 * The segments are those that the server cuts the same document into: it names speech and translations by these
 * numbers.
 */
export function buildReadingPlaybackBlocks(
  document: ReadingRichTextDocument,
  segmentation: ReadingSegmentation = 'paragraph',
  firstSegmentIndex = 1,
): ReadingPlaybackBlock[] {
  const split = segmentation === 'sentence' ? splitRussianNewsSentences : splitReadableSegmentText;
  let nextSegmentIndex = firstSegmentIndex;
  return (document.content ?? [])
    .flatMap((node) => readBlocks(node))
    .map((block) => {
      let wordCount = 0;
      const segments = split(block.spans.map(({ text }) => text).join('')).map((line) => {
        const sourceText = line.replace(/\s+/g, ' ');
        const wordStartIndex = wordCount;
        wordCount += tokenizeRussianText(sourceText).filter(({ kind }) => kind === 'word').length;
        const segmentIndex = nextSegmentIndex;
        nextSegmentIndex += 1;
        return { segmentIndex, sourceText, wordStartIndex, wordEndIndex: wordCount };
      });
      return { block, segments };
    });
}

/** An item outside of any list, as the editor of articles makes them, is one of a bullet list. */
function readBlocks(node: ReadingRichTextNode, ordered = false, index = 1): ReadingRichTextBlock[] {
  switch (node.type) {
    case 'paragraph':
    case 'blockquote':
      return [{ type: node.type, spans: readSpans(node) }];
    case 'heading':
      return [{ type: 'heading', level: Number(node.attrs?.level ?? 2), spans: readSpans(node) }];
    case 'listItem':
      return [{ type: 'listItem', ordered, index, spans: readSpans(node) }];
    case 'bulletList':
    case 'orderedList':
      return (node.content ?? []).flatMap((child, place) =>
        readBlocks(child, node.type === 'orderedList', place + 1),
      );
    default:
      return [];
  }
}

const LINE_BREAK: ReadingTextSpan = { text: '\n', marks: [] };

/** Within a quotation or a list item, each paragraph and each list ends its line, as it does for the server. */
function readSpans(node: ReadingRichTextNode): ReadingTextSpan[] {
  if (node.type === 'hardBreak') return [LINE_BREAK];
  if (node.type === 'text') {
    return [{ text: node.text ?? '', marks: [...new Set(node.marks?.map(({ type }) => type))] }];
  }
  return (node.content ?? []).flatMap((child, place, siblings) => {
    const before = siblings[place - 1]?.type ?? 'text';
    const isLineOver = before !== 'text' && before !== 'hardBreak';
    return isLineOver ? [LINE_BREAK, ...readSpans(child)] : readSpans(child);
  });
}

/** The translations of a block's segments, as one text. */
export function getReadingPlaybackBlockTranslation(
  segments: Pick<ReadingPlaybackSegment, 'segmentIndex'>[],
  translationSegments: ReadingTranslationSegment[],
  segmentation: ReadingSegmentation,
): string {
  return segments
    .map((segment) =>
      translationSegments
        .find(({ segmentIndex }) => segmentIndex === segment.segmentIndex)
        ?.translationText.trim(),
    )
    .filter(Boolean)
    .join(segmentation === 'paragraph' ? '\n' : '');
}
