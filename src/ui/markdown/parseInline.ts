export type MarkdownInlineNode =
  | { type: 'text'; text: string }
  | { type: 'strong' | 'emphasis' | 'strikethrough'; children: MarkdownInlineNode[] }
  /** Holds its text verbatim, as one text node. */
  | { type: 'code'; children: MarkdownInlineNode[] }
  | { type: 'link'; href: string; children: MarkdownInlineNode[] };

/** Link, strong, strikethrough, code, emphasis: where two could begin, the earlier one wins. */
const INLINE_MARKUP =
  /\[([^\]]+)\]\((https?:\/\/[^)]+)\)|\*\*([^*\n]+)\*\*|~~([^~\n]+)~~|`([^`\n]+)`|\*([^*\n]+)\*/g;

export function parseInline(text: string): MarkdownInlineNode[] {
  const nodes: MarkdownInlineNode[] = [];
  let end = 0;
  for (const match of text.matchAll(INLINE_MARKUP)) {
    if (match.index > end) nodes.push({ type: 'text', text: text.slice(end, match.index) });
    nodes.push(buildInlineNode(match));
    end = match.index + match[0].length;
  }
  if (end < text.length) nodes.push({ type: 'text', text: text.slice(end) });
  return nodes;
}

function buildInlineNode([, linkText, href, strong, struck, code, emphasis]: string[]): MarkdownInlineNode {
  if (linkText && href) return { type: 'link', href, children: parseInline(linkText) };
  if (strong) return { type: 'strong', children: parseInline(strong) };
  if (struck) return { type: 'strikethrough', children: parseInline(struck) };
  if (code) return { type: 'code', children: [{ type: 'text', text: code }] };
  return { type: 'emphasis', children: parseInline(emphasis ?? '') };
}
