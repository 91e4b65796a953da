/*
 * Splits a text into lines and turns them into a flat list of blocks, whose texts parseInline then
 * breaks into runs. The main loop skips blank lines and centring marks and hands any other line to
 * readBlock, which tries the readers in turn. A reader looks at the lines from its start on and
 * returns either nothing or a block with the position after it, where the loop goes on. Lists are
 * not nested: each item is a block that carries its own depth.
 */
import { type MarkdownInlineNode, parseInline } from './parseInline';

type Inline = MarkdownInlineNode[];

type CenterableBlock =
  | { type: 'heading'; depth: number; content: Inline }
  /** Its source lines are kept apart by line feeds. */
  | { type: 'paragraph'; content: Inline }
  | { type: 'quote'; lines: Inline[] }
  /** `marker` is ready to draw: the number as it was written, or a bullet. */
  | { type: 'listItem'; ordered: boolean; marker: string; depth: number; content: Inline }
  /** Rows may have fewer or more cells than the header. */
  | { type: 'table'; header: Inline[]; rows: Inline[][] }
  | { type: 'image'; alt: string; uri: string }
  | { type: 'codeBlock'; code: string };

/**
 * A separator has no `centered`, so code must check the type before reading that field.
 */
export type MarkdownBlock = (CenterableBlock & { centered: boolean }) | { type: 'separator' };

/**
 * `next` is the first line that the block did not use. It must lie beyond the start, or the main
 * loop would never end.
 */
type ReadBlock = { block: CenterableBlock | { type: 'separator' }; next: number };
/**
 * Returns undefined if no such block starts at `start`, and must leave `lines` as they are, since
 * the next reader looks at the same ones.
 */
type BlockReader = (lines: string[], start: number) => ReadBlock | undefined;

/** In the order in which they are tried; the paragraph takes what no other one wants. */
const BLOCK_READERS: BlockReader[] = [
  readCodeBlock,
  readSeparator,
  readImage,
  readHeading,
  readTable,
  readQuote,
  readListItem,
];

const CENTER_START = ':::center';
const CENTER_END = ':::';
const CODE_FENCE = /^\s*```/;
/**
 * Stricter than the opening fence: "```ts" can open a block but not close one.
 */
const CODE_FENCE_END = /^\s*```\s*$/;
/**
 * The marks must stand side by side: "---" is a separator, while "- - -" is read as a list item.
 */
const SEPARATOR = /^\s*(?:-{3,}|\*{3,}|_{3,})\s*$/;
const IMAGE = /^!\[([^\]]*)\]\((https?:\/\/[^)]*)\)$/;
/**
 * The `s` flag here and below lets the dot match U+2028 and U+2029 too, which the split at line
 * feeds leaves inside a line.
 */
const HEADING = /^\s*(#{1,6})\s+(.+)$/s;
/**
 * The group that starts with "|" must occur at least once, so a single column is never a table.
 */
const TABLE_DELIMITERS = /^\|?\s*:?-{3,}:?\s*(?:\|\s*:?-{3,}:?\s*)+\|?$/;
const QUOTE_LINE = /^\s*>\s?(.*)$/s;
const LIST_ITEM = /^(\s*)([-*+]|\d+\.)\s+(.+)$/s;
/** Unlike the patterns above, these need no text after the marker. */
const MARKER_THAT_ENDS_A_PARAGRAPH = /^\s*(?:```|#{1,6}\s|>|[-*+]\s|\d+\.\s)/;

/** Reads the small markdown dialect of announcements and legal documents. Any text gives some blocks. */
export function parseAnnouncementMarkdown(markdown: string): MarkdownBlock[] {
  // "\r\n" counts as one line end, and so does a lone "\r".
  const lines = markdown.replace(/\r\n?/g, '\n').split('\n');
  const blocks: MarkdownBlock[] = [];
  let centered = false;
  let at = 0;
  while (at < lines.length) {
    const line = lineAt(lines, at).trim();
    // Centring lasts until the closing mark or the end of the text. A mark inside a code block
    // never gets here, as the code reader has already taken it.
    if (isCenteringMark(line)) centered = line === CENTER_START;
    if (line === '' || isCenteringMark(line)) {
      at += 1;
    } else {
      const { block, next } = readBlock(lines, at);
      blocks.push(block.type === 'separator' ? block : { ...block, centered });
      at = next;
    }
  }
  return blocks;
}

function readBlock(lines: string[], start: number): ReadBlock {
  for (const read of BLOCK_READERS) {
    const found = read(lines, start);
    if (found) return found;
  }
  // A paragraph accepts any line, so there is a block for each start.
  return readParagraph(lines, start);
}

function readCodeBlock(lines: string[], start: number): ReadBlock | undefined {
  if (!CODE_FENCE.test(lineAt(lines, start))) return undefined;
  const end = findLine(lines, start + 1, (line) => CODE_FENCE_END.test(line));
  // Without a closing fence `end` is the number of lines and `next` one more, which still ends the
  // main loop.
  return { block: { type: 'codeBlock', code: lines.slice(start + 1, end).join('\n') }, next: end + 1 };
}

function readSeparator(lines: string[], start: number): ReadBlock | undefined {
  if (!SEPARATOR.test(lineAt(lines, start))) return undefined;
  return { block: { type: 'separator' }, next: start + 1 };
}

function readImage(lines: string[], start: number): ReadBlock | undefined {
  // Without a match the empty array leaves `uri` undefined. An image with no description does
  // match, with an empty `alt`.
  const [, alt = '', uri] = IMAGE.exec(lineAt(lines, start).trim()) ?? [];
  return uri === undefined ? undefined : { block: { type: 'image', alt, uri }, next: start + 1 };
}

function readHeading(lines: string[], start: number): ReadBlock | undefined {
  const [, marks, text] = HEADING.exec(lineAt(lines, start)) ?? [];
  if (!marks || !text) return undefined;
  // The first character stays even where it is itself a closing "#".
  const content =
    text.charAt(0) +
    text
      .slice(1)
      .trimEnd()
      .replace(/(?<!#)#+$/, '')
      .trimEnd();
  return {
    block: { type: 'heading', depth: marks.length, content: parseInline(content) },
    next: start + 1,
  };
}

function readTable(lines: string[], start: number): ReadBlock | undefined {
  if (!startsTable(lines, start)) return undefined;
  // Rows start after the delimiter line, whose colons are not kept, and go on up to the first line
  // without a bar.
  const end = findLine(lines, start + 2, (line) => !line.includes('|'));
  return {
    block: {
      type: 'table',
      header: parseTableRow(lineAt(lines, start)),
      rows: lines.slice(start + 2, end).map(parseTableRow),
    },
    next: end,
  };
}

function readQuote(lines: string[], start: number): ReadBlock | undefined {
  const end = findLine(lines, start, (line) => !QUOTE_LINE.test(line));
  // Not even the first line is quoted. Going on would give an empty block that uses up no line.
  if (end === start) return undefined;
  const texts = lines.slice(start, end).map((line) => QUOTE_LINE.exec(line)?.[1] ?? '');
  return {
    block: { type: 'quote', lines: texts.map((text) => parseInline(withoutHardBreak(text))) },
    next: end,
  };
}

function readListItem(lines: string[], start: number): ReadBlock | undefined {
  const [, indentation = '', marker, text] = LIST_ITEM.exec(lineAt(lines, start)) ?? [];
  if (!marker || !text) return undefined;
  const ordered = marker.endsWith('.');
  return {
    block: {
      type: 'listItem',
      ordered,
      marker: ordered ? marker : '•',
      depth: Math.floor(indentation.replace(/\t/g, '   ').length / 3),
      content: parseInline(withoutHardBreak(text)),
    },
    next: start + 1,
  };
}

function readParagraph(lines: string[], start: number): ReadBlock {
  // The search starts one line further down, so the first line is taken even if it looks like a
  // marker. "# " with no text is no heading, and would otherwise leave the loop standing still.
  const end = findLine(lines, start + 1, (_, at) => endsParagraph(lines, at));
  const text = lines
    .slice(start, end)
    .map((line) => line.trim())
    .join('\n');
  return { block: { type: 'paragraph', content: parseInline(text) }, next: end };
}

/**
 * Ends a paragraph without a blank line where another block seems to begin. A new kind of block
 * needs its sign here as well, or a paragraph above would swallow it.
 */
function endsParagraph(lines: string[], at: number): boolean {
  const line = lineAt(lines, at);
  const trimmed = line.trim();
  return (
    trimmed === '' ||
    isCenteringMark(trimmed) ||
    MARKER_THAT_ENDS_A_PARAGRAPH.test(line) ||
    SEPARATOR.test(line) ||
    IMAGE.test(trimmed) ||
    startsTable(lines, at)
  );
}

function isCenteringMark(trimmedLine: string): boolean {
  return trimmedLine === CENTER_START || trimmedLine === CENTER_END;
}

function startsTable(lines: string[], at: number): boolean {
  // Needs the line below too. On the last line that reads as empty, so the test fails.
  return lineAt(lines, at).includes('|') && TABLE_DELIMITERS.test(lineAt(lines, at + 1).trim());
}

function parseTableRow(line: string): Inline[] {
  // The outer bars go first, or they would add empty cells at the ends: "| 1 | 2 |" gives "1" and
  // "2".
  const cells = line.trim().replace(/^\|/, '').replace(/\|$/, '').split('|');
  return cells.map((cell) => parseInline(cell.trim()));
}

/** Two blanks at the end ask for a line break, which a line of its own has anyway. */
function withoutHardBreak(text: string): string {
  // Looking behind lets a match start only at the head of a run of blanks. "а  " loses both
  // blanks, "а " keeps its one.
  return text.replace(/(?<!\s)\s{2,}$/, '');
}

function lineAt(lines: string[], at: number): string {
  // Past the end a line reads as empty, so callers can look ahead without checking the length.
  return lines[at] ?? '';
}

/** The position of the first matching line from `start` on, or the end of the text. */
function findLine(lines: string[], start: number, matches: (line: string, at: number) => boolean): number {
  let at = start;
  while (at < lines.length && !matches(lineAt(lines, at), at)) at += 1;
  return at;
}
