/*
 * Checks the block parser and the inline parser against small texts. Both give deeply nested
 * objects, so shorten and readBlocks first turn these into short arrays that a table of cases can
 * spell out. The short form of a block leaves out `centered`, which is why centring has a test of
 * its own that compares the full objects.
 */
import { parseAnnouncementMarkdown } from './parseAnnouncementMarkdown';
import { type MarkdownInlineNode, parseInline } from './parseInline';

/** Nodes in short: a text as itself, every other node as [type, ...children]. */
type Short = string | [string, ...Short[]];

/**
 * Calls itself for the children, so nesting survives: a link around bold text becomes its address
 * followed by ['strong', …].
 */
function shorten(nodes: MarkdownInlineNode[]): Short[] {
  return nodes.map((node): Short => {
    if (node.type === 'text') return node.text;
    // A link is named by its address instead of its type, so a case checks the address too.
    return [node.type === 'link' ? node.href : node.type, ...shorten(node.children)];
  });
}

/** Blocks in short: [type, the fields that matter…]. */
function readBlocks(markdown: string) {
  return parseAnnouncementMarkdown(markdown).map((block) => {
    switch (block.type) {
      case 'heading':
        return [`h${block.depth}`, ...shorten(block.content)];
      case 'paragraph':
        return ['p', ...shorten(block.content)];
      case 'quote':
        // Each quoted line is an array of its own, and a line with nothing after its ">" shows up
        // as [].
        return ['quote', ...block.lines.map(shorten)];
      case 'listItem':
        // Marker and depth are run together: '12.1' is the marker "12." at depth 1.
        return [`${block.marker}${block.depth}`, ...shorten(block.content)];
      case 'table':
        // The header comes first, then the rows. Cells are flattened into their row, so an empty
        // cell leaves no trace and a cell of several runs gives several entries.
        return ['table', ...[block.header, ...block.rows].map((row) => row.flatMap(shorten))];
      case 'image':
        return ['image', block.alt, block.uri];
      case 'codeBlock':
        return ['code', block.code];
      case 'separator':
        return ['separator'];
    }
  });
}

// In the last case "```x```" opens a block, as a closing fence must be bare. That block then runs
// to the end of the text, and the final line feed stays in its code.
test.each([
  { because: 'blank lines, ideographic ones too', markdown: '\n \n\u3000\n', blocks: [] },
  {
    because: 'a blank line parts paragraphs',
    markdown: 'а\r\n б \rв\n\nг',
    blocks: [
      ['p', 'а\nб\nв'],
      ['p', 'г'],
    ],
  },
  {
    because: 'a list item is one line',
    markdown: '- один  \nдва\n   12. три\n\t- четыре\n1) пять',
    blocks: [
      ['•0', 'один'],
      ['p', 'два'],
      ['12.1', 'три'],
      ['•1', 'четыре'],
      ['p', '1) пять'],
    ],
  },
  {
    because: 'stars may part, list or emphasise',
    markdown: '***\n* * a\n*а*',
    blocks: [['separator'], ['•0', '* a'], ['p', ['emphasis', 'а']]],
  },
  {
    because: 'a heading needs a blank after its marks and may close with marks',
    markdown: '## Дом ##\n### 1. Сад\n#Лес\n####### Поле\n# #',
    blocks: [
      ['h2', 'Дом'],
      ['h3', '1. Сад'],
      ['p', '#Лес\n####### Поле'],
      ['h1', '#'],
    ],
  },
  {
    because: 'a table needs two columns; its rows may be uneven',
    markdown: '| а | **б** |\n|---|:---:|\n| 1 | 2 | 3 |\n4 | 5\nдалее\n\nа | б\n---',
    blocks: [
      ['table', ['а', ['strong', 'б']], ['1', '2', '3'], ['4', '5']],
      ['p', 'далее'],
      ['p', 'а | б'],
      ['separator'],
    ],
  },
  {
    because: 'a table of one column is no table',
    markdown: '| а |\n| --- |',
    blocks: [['p', '| а |\n| --- |']],
  },
  {
    because: 'a blank line parts quotes',
    markdown: '> а  \n>б\n>\n\n> в',
    blocks: [
      ['quote', ['а'], ['б'], []],
      ['quote', ['в']],
    ],
  },
  {
    because: 'only images of the web are images',
    markdown: '![](https://a.cn/x y.png)\n![图](brisoss://a/b.png)',
    blocks: [
      ['image', '', 'https://a.cn/x y.png'],
      ['p', '![图](brisoss://a/b.png)'],
    ],
  },
  {
    because: 'a fence takes everything up to the next fence, or to the end',
    markdown: '```ts\n  # а\n``` \nб\n```x```\n- в\n',
    blocks: [
      ['code', '  # а'],
      ['p', 'б'],
      ['code', '- в\n'],
    ],
  },
])('$because', ({ markdown, blocks }) => {
  expect(readBlocks(markdown)).toEqual(blocks);
});

test('a section is centred until it ends; a separator never is', () => {
  // The "---" also ends the paragraph above it, and the centring marks leave no block behind.
  expect(parseAnnouncementMarkdown(':::center\nа\n---\n:::\nб')).toEqual([
    { type: 'paragraph', content: [{ type: 'text', text: 'а' }], centered: true },
    { type: 'separator' },
    { type: 'paragraph', content: [{ type: 'text', text: 'б' }], centered: false },
  ]);
});

// In the second case bold may not hold a star, so nothing matches at the first one. Emphasis
// begins at the second star instead, and the outermost two are left over as text.
test.each([
  { text: '', nodes: [] },
  { text: '**а *б* в**', nodes: ['*', ['emphasis', 'а '], 'б', ['emphasis', ' в'], '*'] },
  { text: 'а [**б**](https://a.cn/?q=1) в', nodes: ['а ', ['https://a.cn/?q=1', ['strong', 'б']], ' в'] },
  {
    text: '[а](mailto:a@b.cn) [б](javascript:alert(1))',
    nodes: ['[а](mailto:a@b.cn) [б](javascript:alert(1))'],
  },
  { text: '`**а**` ~~*б*~~', nodes: [['code', '**а**'], ' ', ['strikethrough', ['emphasis', 'б']]] },
  { text: 'не_то_ и ** пусто', nodes: ['не_то_ и ** пусто'] },
])('inline: $text', ({ text, nodes }) => {
  expect(shorten(parseInline(text))).toEqual(nodes);
});
