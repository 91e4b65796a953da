import {
  type ReadingRichTextDocument,
  type ReadingRichTextMark,
  type ReadingRichTextNode,
  type ReadingTranslationSegment,
  type RussianTextToken,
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
  /** Counts from 1 through the whole document; the title is 0. */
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

export function buildReadingPlaybackBlocks(
  document: ReadingRichTextDocument,
  segmentation: ReadingSegmentation = 'paragraph',
): ReadingPlaybackBlock[] {
  const split = segmentation === 'sentence' ? splitRussianNewsSentences : splitLines;
  let segmentIndex = 0;
  return (document.content ?? []).flatMap(readBlocks).map((block) => {
    let wordCount = 0;
    const segments = split(block.spans.map(({ text }) => text).join('')).map((sourceText) => {
      const wordStartIndex = wordCount;
      wordCount += tokenizeRussianText(sourceText).filter(({ kind }) => kind === 'word').length;
      segmentIndex += 1;
      return { segmentIndex, sourceText, wordStartIndex, wordEndIndex: wordCount };
    });
    return { block, segments };
  });
}

function splitLines(text: string): string[] {
  return text
    .split(/[\r\n]+/)
    .map((line) => line.trim().replace(/\s+/g, ' '))
    .filter(Boolean);
}

function readBlocks(node: ReadingRichTextNode): ReadingRichTextBlock[] {
  switch (node.type) {
    case 'paragraph':
    case 'blockquote':
      return [{ type: node.type, spans: readSpans(node) }];
    case 'heading':
      return [{ type: 'heading', level: Number(node.attrs?.level ?? 2), spans: readSpans(node) }];
    case 'bulletList':
    case 'orderedList':
      return (node.content ?? []).flatMap((child, place): ReadingRichTextBlock[] =>
        child.type === 'listItem'
          ? [
              {
                type: 'listItem',
                ordered: node.type === 'orderedList',
                index: place + 1,
                spans: readSpans(child),
              },
            ]
          : readBlocks(child),
      );
    default:
      return [];
  }
}

function readSpans(node: ReadingRichTextNode): ReadingTextSpan[] {
  if (node.type === 'hardBreak') return [{ text: '\n', marks: [] }];
  if (node.type !== 'text') return (node.content ?? []).flatMap(readSpans);
  return [{ text: node.text ?? '', marks: [...new Set(node.marks?.map(({ type }) => type))] }];
}

/** The translations of a block's segments, as one text. */
export function getReadingPlaybackBlockTranslation(
  segments: Pick<ReadingPlaybackSegment, 'segmentIndex'>[],
  translationSegments: ReadingTranslationSegment[],
  segmentation: ReadingSegmentation,
): string {
  const translations = new Map(
    translationSegments.map(({ segmentIndex, translationText }) => [segmentIndex, translationText.trim()]),
  );
  return segments
    .map(({ segmentIndex }) => translations.get(segmentIndex))
    .filter(Boolean)
    .join(segmentation === 'paragraph' ? '\n' : '');
}
