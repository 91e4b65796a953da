/*
 * Reads, checks and flattens rich text trees that arrive as unknown JSON. Two paths lead in:
 * `readRichTextDocument` repairs what it can and never reports, while
 * `validateReadingRichTextDocument` walks the tree once, gathering errors and plain text together,
 * and its assert variant throws them. The validator builds its text during its own walk instead of
 * calling `collectPlainText`, so the rules for line feeds stand in both and must change together.
 * Both texts go through `tidyBlocks`, which makes them comparable.
 */
import { isMemberOf } from './isMemberOf';
import { isRecord } from './isRecord';

/**
 * One list feeds the type union, the validator and the paragraph spacing. A type added here is
 * accepted at once, but `cutIntoPieces` in `readingSourceSegments.ts` yields no segments for block
 * types its switch does not name.
 */
const BLOCK_TYPES = [
  'doc',
  'paragraph',
  'heading',
  'bulletList',
  'orderedList',
  'listItem',
  'blockquote',
] as const;
const INLINE_TYPES = ['hardBreak', 'text'] as const;
const MARK_TYPES = ['bold', 'italic', 'strike'] as const;

export type ReadingRichTextNodeType = (typeof BLOCK_TYPES)[number] | (typeof INLINE_TYPES)[number];
export type ReadingRichTextMark = { type: (typeof MARK_TYPES)[number] };

export type ReadingRichTextNode = {
  type: ReadingRichTextNodeType;
  /** A heading's `level` (1 to 3), an ordered list's first number. */
  attrs?: { level?: number; start?: number };
  marks?: ReadingRichTextMark[];
  content?: ReadingRichTextNode[];
  /** Of text nodes only. */
  text?: string;
};

/** The text of an article or a news item. Any node may hold any others. */
export type ReadingRichTextDocument = ReadingRichTextNode & { type: 'doc' };

/** What can be read of a document: one without content is empty, and broken nodes are left out. */
export function readRichTextDocument(value: unknown): ReadingRichTextDocument | undefined {
  const document = readNode(value);
  // The root's own type is overwritten, so even `{}` becomes an empty document rather than
  // `undefined`.
  return document && { ...document, type: 'doc' };
}

function readNode(value: unknown): ReadingRichTextNode | undefined {
  if (!isRecord(value)) return undefined;
  const { attrs, content, marks, text } = value;
  const node = value as ReadingRichTextNode;
  // The spread keeps `type` and unknown properties as they came; only the four fields below are
  // checked and replaced. Children that are not records come back as `undefined` and are filtered
  // out, so one broken child does not cost its siblings.
  return {
    ...node,
    attrs: isRecord(attrs) ? attrs : undefined,
    text: typeof text === 'string' ? text : undefined,
    marks: Array.isArray(marks) ? (marks.filter(isRecord) as ReadingRichTextMark[]) : undefined,
    content: Array.isArray(content)
      ? content.map(readNode).filter((child) => child !== undefined)
      : undefined,
  };
}

export type ReadingRichTextValidation = { ok: boolean; errors: string[]; plainText: string };

export function createEmptyReadingRichTextDocument(): ReadingRichTextDocument {
  // The empty paragraph makes the tree well formed, but its text is empty, so the validator
  // rejects this document until something is written.
  return { type: 'doc', content: [{ type: 'paragraph', content: [] }] };
}

export function extractReadingArticlePlainText(document: ReadingRichTextDocument): string {
  return tidyBlocks(collectPlainText(document));
}

/** Hard breaks give a line feed, blocks end in two. */
export function collectPlainText(node: ReadingRichTextNode): string {
  if (node.type === 'text') return node.text ?? '';
  if (node.type === 'hardBreak') return '\n';
  // Nested blocks each add their own ending: a paragraph in a list item in a list leaves six line
  // feeds after its text. Callers shrink these with `tidyBlocks`.
  return (node.content ?? []).map(collectPlainText).join('') + (isBlockType(node.type) ? '\n\n' : '');
}

/** Leaves no blanks beside line feeds, and no more than one empty line in a row. */
export function tidyBlocks(text: string): string {
  // Blanks beside line feeds must go before the feeds are counted: "a\n \n\nb" first becomes
  // "a\n\n\nb" and then "a\n\nb". In the other order the blank would hide the run of three.
  return (
    text
      // From the first blank of a run only.
      .replace(/(?<![ \t])[ \t]+\n/g, '\n')
      .replace(/\n[ \t]+/g, '\n')
      .replace(/\n{3,}/g, '\n\n')
      .trim()
  );
}

export function validateReadingRichTextDocument(value: unknown): ReadingRichTextValidation {
  const errors: string[] = [];
  const plainText = tidyBlocks(validateReadingNode(value, errors, true));
  // The text is already trimmed, so a document of nothing but blanks and breaks counts as empty.
  // An error elsewhere does not suppress this one.
  if (plainText === '') errors.push('文章内容不能为空。');
  return { ok: errors.length === 0, errors, plainText };
}

export function assertReadingRichTextDocument(value: unknown): {
  contentJson: ReadingRichTextDocument;
  plainText: string;
} {
  const { ok, errors, plainText } = validateReadingRichTextDocument(value);
  if (!ok) throw new Error(errors.join(' '));
  // Hands back the very object it was given, not a cleaned copy, so later changes to it are seen
  // by both sides.
  return { contentJson: value as ReadingRichTextDocument, plainText };
}

/** Adds what is wrong with the node and those below it to `errors`, and gives their text. */
function validateReadingNode(node: unknown, errors: string[], isRoot: boolean): string {
  if (!isRecord(node) || typeof node.type !== 'string') {
    errors.push('富文本节点格式无效。');
    return '';
  }
  const { type, content } = node;
  if (!isBlockType(type) && !isMemberOf(INLINE_TYPES, type)) {
    // The walk stops at an unknown type: its attributes, marks and children are not examined and
    // its text does not count, which leaves one error for the whole branch.
    errors.push(`不支持的富文本节点：${type}。`);
    return '';
  }
  // Only adds the error and goes on, so a bare paragraph as root still yields its text and is not
  // also called empty.
  if (isRoot && type !== 'doc') errors.push('富文本根节点必须是 doc。');
  // Attributes come before marks, and both before the content, which fixes the order of the
  // messages. A `null` in any of the three is a fault; only `undefined` means absent.
  errors.push(...findAttributeErrors(type, node.attrs), ...findMarkErrors(node.marks));

  if (type === 'text') {
    if (typeof node.text === 'string') return node.text;
    errors.push('文本节点必须包含字符串 text。');
    return '';
  }
  if (type === 'hardBreak') return '\n';
  if (content !== undefined && !Array.isArray(content)) {
    errors.push(`${type} 节点的 content 必须是数组。`);
    return '';
  }
  const texts = (content ?? []).map((child) => validateReadingNode(child, errors, false));
  return `${texts.join('')}\n\n`;
}

function findAttributeErrors(type: ReadingRichTextNodeType, attrs: unknown): string[] {
  if (attrs === undefined) return [];
  if (!isRecord(attrs)) return [`${type} 节点 attrs 必须是对象。`];

  const hasOthersThan = (allowed: string) => Object.keys(attrs).some((name) => name !== allowed);
  const errors: string[] = [];
  // Once a heading has `attrs`, a level is required: `{}` gives `Number(undefined)`, which is NaN
  // and not in the list. A heading without `attrs` passes.
  if (type === 'heading') {
    if (hasOthersThan('level')) errors.push('heading 只允许 level 属性。');
    // Editors store the level as a number or as its text.
    if (![1, 2, 3].includes(Number(attrs.level))) errors.push('heading level 只能是 1、2 或 3。');
  } else if (type === 'orderedList') {
    if (hasOthersThan('start')) errors.push('orderedList 只允许 start 属性。');
    // `Number.isInteger` does not convert, so the text '1' fails here although a heading's level
    // '2' passes. A missing start is accepted.
    const isStart = Number.isInteger(attrs.start) && Number(attrs.start) >= 1;
    if (attrs.start !== undefined && !isStart) errors.push('orderedList start 必须是正整数。');
  } else if (Object.keys(attrs).length > 0) {
    errors.push(`${type} 节点不允许 attrs。`);
  }
  return errors;
}

function findMarkErrors(marks: unknown): string[] {
  if (marks === undefined) return [];
  if (!Array.isArray(marks)) return ['marks 必须是数组。'];
  return marks.flatMap((mark: unknown) => {
    if (!isRecord(mark) || typeof mark.type !== 'string') return ['mark 格式无效。'];
    return [
      ...(isMemberOf(MARK_TYPES, mark.type) ? [] : [`不支持的文本标记：${mark.type}。`]),
      ...(mark.attrs === undefined ? [] : ['文本标记不允许 attrs。']),
    ];
  });
}

function isBlockType(type: string): type is (typeof BLOCK_TYPES)[number] {
  return isMemberOf(BLOCK_TYPES, type);
}
