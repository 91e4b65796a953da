/*
 * Turns an article's plain text into a rich text document and a list of translations.
 * parseArticleText separates the head from the body and cuts the body into blocks at empty lines;
 * buildBlock gives each block its kind, and readMarks handles bold, italic and struck words within
 * a line. Translations are gathered apart from the document and tied to it only by their position,
 * so each line must add exactly one.
 */
import type {
  ReadingRichTextDocument,
  ReadingRichTextMark,
  ReadingRichTextNode,
  ReadingTranslationSegment,
} from '../../src/contracts';

export type ArticleText = {
  /** The lines "name: value" above the text. */
  head: Record<string, string>;
  title: string;
  contentJson: ReadingRichTextDocument;
  /** Of the title, then of each line. */
  translationSegments: ReadingTranslationSegment[];
};

/** How the lines of one paragraph hang together: as verse, or as sentences that follow one another. */
type LineJoint = ReadingRichTextNode;
/**
 * One object stands in many places of a document, so nobody may change a joint in place.
 */
const LINE_BREAK: LineJoint = { type: 'hardBreak' };
const BLANK: LineJoint = { type: 'text', text: ' ' };

/**
 * Bold must be tried before italic, which would otherwise take the first star of "**" as its own.
 * The group names become the types of the marks.
 */
const MARKED_WORDS = /\*\*(?<bold>.+?)\*\*|\*(?<italic>.+?)\*|~~(?<strike>.+?)~~/g;

/** The formats are described beside the texts. An article's head stands between two lines "---". */
export function parseArticleText(text: string): ArticleText {
  // The head ends at the first empty line or "---", whichever comes first.
  const [, headText = '', bodyText = ''] =
    /^(?:---\n)?(.*?)\n(?:---)?\n(.*)$/s.exec(text.normalize('NFC')) ?? [];
  // Only the first ": " divides: "title: Дом: начало" gives the value "Дом: начало".
  const head = Object.fromEntries(headText.split('\n').map((line) => line.split(/: (.*)/s)));
  const [title = '', titleTranslation = ''] = splitTranslation(head.title ?? '');

  const translations = [titleTranslation];
  const joint = head.segmentation === 'sentence' ? BLANK : LINE_BREAK;
  const content = bodyText
    .trim()
    .split(/\n{2,}/)
    .map((block) => {
      const lines = block.split('\n').map(splitTranslation);
      // A line without a translation adds an empty one to keep the count. With blocks of two lines
      // and one line, the title is segment 0, the first block 1 and 2, the second 3.
      translations.push(...lines.map(([, translation = '']) => translation));
      return buildBlock(
        lines.map(([line = '']) => line),
        joint,
      );
    });
  return {
    head,
    title,
    contentJson: { type: 'doc', content },
    translationSegments: translations.map((translationText, segmentIndex) => ({
      segmentIndex,
      translationText,
    })),
  };
}

function splitTranslation(line: string): string[] {
  return line.split(' | ');
}

/** A block is of the kind that its first line begins like. */
function buildBlock(lines: string[], joint: LineJoint): ReadingRichTextNode {
  const [, sign = ''] = /^(#+|>|-|\d+\.) /.exec(lines[0] ?? '') ?? [];
  // In a block with a sign each line must carry its own, since the first word of every line is cut
  // off.
  const texts = lines.map((line) => readMarks(sign ? line.replace(/^\S+ /, '') : line));
  const joined = texts.flatMap((text, place) => (place === 0 ? text : [joint, ...text]));
  if (sign.startsWith('#')) return { type: 'heading', attrs: { level: sign.length }, content: joined };
  if (sign === '>') return { type: 'blockquote', content: [{ type: 'paragraph', content: joined }] };
  if (!sign) return { type: 'paragraph', content: joined };
  // Each line becomes an item of its own, so lists need no joint.
  return {
    type: sign === '-' ? 'bulletList' : 'orderedList',
    content: texts.map((text) => ({ type: 'listItem', content: [{ type: 'paragraph', content: text }] })),
  };
}

function readMarks(line: string): ReadingRichTextNode[] {
  const nodes: ReadingRichTextNode[] = [];
  const add = (text: string, marks?: ReadingRichTextMark[]) => {
    if (text) nodes.push({ type: 'text', text, ...(marks && { marks }) });
  };
  let done = 0;
  for (const match of line.matchAll(MARKED_WORDS)) {
    add(line.slice(done, match.index));
    // At most one group has text in each match. "a **b** c" gives "a ", a bold "b" and " c".
    for (const [type, text] of Object.entries(match.groups ?? {})) {
      if (text) add(text, [{ type: type as ReadingRichTextMark['type'] }]);
    }
    done = match.index + match[0].length;
  }
  add(line.slice(done));
  return nodes;
}
