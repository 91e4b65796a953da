export type MarkdownInlineNode =
  | { type: 'text'; text: string }
  | { type: 'strong' | 'emphasis' | 'strikethrough'; children: MarkdownInlineNode[] }
  /** Holds its text verbatim, as one text node. */
  | { type: 'code'; children: MarkdownInlineNode[] }
  | { type: 'link'; href: string; children: MarkdownInlineNode[] };

/** What may begin a link, strong, strikethrough, code, emphasis: where two could begin, the earlier one wins. */
const MARKUP = /\[|\*\*([^*\n]+)\*\*|~~([^~\n]+)~~|`([^`\n]+)`|\*([^*\n]+)\*/g;
const LINK_TARGET = /\]\((https?:\/\/[^)]+)\)/y;

export function parseInline(text: string): MarkdownInlineNode[] {
  const nodes: MarkdownInlineNode[] = [];
  const markup = new RegExp(MARKUP); // With a place of its own, since links and marks hold further ones.
  const findLink = createLinkFinder(text);
  let end = 0;
  for (let match = markup.exec(text); match; match = markup.exec(text)) {
    const link = match[0] === '[' ? findLink(match.index) : undefined;
    if (match[0] === '[' && !link) continue;
    if (match.index > end) nodes.push({ type: 'text', text: text.slice(end, match.index) });
    nodes.push(link?.node ?? buildMarkNode(match));
    end = link?.end ?? markup.lastIndex;
    markup.lastIndex = end;
  }
  if (end < text.length) nodes.push({ type: 'text', text: text.slice(end) });
  return nodes;
}

/** A long row of "[" leads to one "]": what follows that is looked at once. */
function createLinkFinder(text: string) {
  let close = -1;
  let target: RegExpExecArray | null = null;
  return (start: number) => {
    if (close < start) {
      close = text.indexOf(']', start);
      if (close < 0) close = text.length;
      LINK_TARGET.lastIndex = close;
      target = text.includes(')', close) ? LINK_TARGET.exec(text) : null;
    }
    if (!target || close === start + 1) return undefined;
    const children = parseInline(text.slice(start + 1, close));
    const node: MarkdownInlineNode = { type: 'link', href: target[1]!, children };
    return { node, end: close + target[0].length };
  };
}

function buildMarkNode([, strong, struck, code, emphasis]: string[]): MarkdownInlineNode {
  if (strong) return { type: 'strong', children: parseInline(strong) };
  if (struck) return { type: 'strikethrough', children: parseInline(struck) };
  if (code) return { type: 'code', children: [{ type: 'text', text: code }] };
  return { type: 'emphasis', children: parseInline(emphasis ?? '') };
}
