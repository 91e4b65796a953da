import {
  collectPlainText,
  createEmptyReadingRichTextDocument,
  type ReadingRichTextDocument,
  type ReadingRichTextNode,
  tidyBlocks,
} from './readingRichText';
import { splitRussianNewsSentences } from './russianSentences';
import { toOneLine } from './toOneLine';

export type ReadingSourceSegment = {
  blockType: 'title' | 'paragraph' | 'heading' | 'blockquote' | 'listItem';
  sourceText: string;
  /** The place in the whole text, from 0; a title is counted. */
  segmentIndex: number;
  /** Audio, word times and translations belong to a segment only while this stays the same. */
  sourceHash: string;
};

type TextPiece = Pick<ReadingSourceSegment, 'blockType' | 'sourceText'>;
type SplitText = (text: string) => string[];

export type ReadingSegmentInput = {
  title: string;
  contentJson: ReadingRichTextDocument;
  /** "paragraph" keeps the sentences of a news item's line together. */
  segmentationMode?: string | null;
  /** "russianNewsArticle" marks a news item. */
  targetType?: string | null;
};

/** Every line of an article. */
export function extractReadingArticleSourceSegments(input: ReadingSegmentInput): ReadingSourceSegment[] {
  return extractSourceSegments(input, splitReadableSegmentText);
}

/** Every sentence of a news item, or every line. */
export function extractRussianNewsSourceSegments(input: ReadingSegmentInput): ReadingSourceSegment[] {
  const byLine = input.segmentationMode === 'paragraph';
  return extractSourceSegments(input, byLine ? splitReadableSegmentText : splitRussianNewsSentences);
}

export function extractArticleWorkflowSourceSegments(input: ReadingSegmentInput): ReadingSourceSegment[] {
  return input.targetType === 'russianNewsArticle'
    ? extractRussianNewsSourceSegments(input)
    : extractReadingArticleSourceSegments(input);
}

function extractSourceSegments(
  { title, contentJson }: ReadingSegmentInput,
  split: SplitText,
): ReadingSourceSegment[] {
  const titleText = tidyLines(title);
  const titlePieces: TextPiece[] = titleText ? [{ blockType: 'title', sourceText: titleText }] : [];
  const pieces = [
    ...titlePieces,
    ...(contentJson.content ?? []).flatMap((node) => cutIntoPieces(node, split)),
  ];
  return pieces.map((piece, segmentIndex) => ({
    ...piece,
    segmentIndex,
    sourceHash: getReadingArticleSourceHash(piece.sourceText),
  }));
}

function cutIntoPieces(node: ReadingRichTextNode, split: SplitText): TextPiece[] {
  switch (node.type) {
    case 'paragraph':
    case 'heading':
    case 'blockquote':
    case 'listItem': {
      // Whatever lies inside, further lists too, is cut together with it.
      const blockType = node.type;
      return split(collectPlainText(node)).map((sourceText) => ({ blockType, sourceText }));
    }
    case 'bulletList':
    case 'orderedList':
      return (node.content ?? []).flatMap((child) => cutIntoPieces(child, split));
    default:
      return [];
  }
}

function tidyLines(text: string): string {
  return tidyBlocks(text).replace(/\n{2,}/g, '\n');
}

/** The lines of a block's text: what an article is numbered, spoken and translated by. */
export function splitReadableSegmentText(text: string): string[] {
  return tidyLines(text)
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
}

/** A 64-bit hash of the text, whatever its blanks and line feeds. The server stores it beside the audio. */
export function getReadingArticleSourceHash(text: string): string {
  const line = toOneLine(text);
  let a = 0xdeadbeef;
  let b = 0x41c6ce57;
  for (let at = 0; at < line.length; at += 1) {
    const unit = line.charCodeAt(at);
    a = Math.imul(a ^ unit, 0x9e3779b1);
    b = Math.imul(b ^ unit, 0x5f356495);
  }
  const low = Math.imul(a ^ (a >>> 16), 0x85ebca6b) ^ Math.imul(b ^ (b >>> 13), 0xc2b2ae35);
  const high = Math.imul(b ^ (b >>> 16), 0x85ebca6b) ^ Math.imul(low ^ (low >>> 13), 0xc2b2ae35);
  return toHex(high) + toHex(low);
}

function toHex(word: number): string {
  return (word >>> 0).toString(16).padStart(8, '0');
}

/** The way back: a document from the segments of an editor. */
export function buildReadingArticleContentDocumentFromSegments(
  segments: { sourceText: string; blockType?: ReadingRichTextNode['type'] }[],
): ReadingRichTextDocument {
  const content = segments.flatMap(({ sourceText, blockType = 'paragraph' }): ReadingRichTextNode[] => {
    const text = normalizeReadingArticleEditorSegmentText(sourceText);
    if (text === '') return [];
    const attrs = blockType === 'heading' ? { attrs: { level: 2 } } : undefined;
    return [{ type: blockType, ...attrs, content: [{ type: 'text', text }] }];
  });
  return content.length > 0 ? { type: 'doc', content } : createEmptyReadingRichTextDocument();
}

export function normalizeReadingArticleEditorSegmentText(text: string): string {
  return toOneLine(text);
}
