import {
  extractReadingArticleSourceSegments,
  extractRussianNewsSourceSegments,
  type ReadingRichTextDocument,
  type ReadingRichTextNode,
} from '@/contracts';
import { buildReadingPlaybackBlocks, getReadingPlaybackBlockTranslation } from './readingPlaybackBlocks';

const text = (value: string, ...marks: 'bold'[]): ReadingRichTextNode => ({
  type: 'text',
  text: value,
  marks: marks.map((type) => ({ type })),
});
const node = (type: ReadingRichTextNode['type'], ...content: ReadingRichTextNode[]): ReadingRichTextNode => ({
  type,
  content,
});

const article: ReadingRichTextDocument = {
  type: 'doc',
  content: [
    { ...node('heading', text('Зима')), attrs: { level: 3 } },
    node('paragraph', text('  ')),
    node(
      'paragraph',
      text('Идёт '),
      text('снег', 'bold', 'bold'),
      text('. Холодно.'),
      node('hardBreak'),
      text('Я дома.'),
    ),
    text('не в абзаце'),
    node('orderedList', node('listItem', node('paragraph', text('чай'))), node('listItem', text('мёд'))),
  ],
};

test('an article has blocks, their segments are numbered through all of it, their words within each', () => {
  const blocks = buildReadingPlaybackBlocks(article);
  expect(blocks.map(({ block }) => block)).toMatchObject([
    { type: 'heading', level: 3 },
    { type: 'paragraph' },
    { type: 'paragraph', spans: [{}, { text: 'снег', marks: ['bold'] }, {}, { text: '\n' }, {}] },
    { type: 'listItem', ordered: true, index: 1 },
    { type: 'listItem', ordered: true, index: 2, spans: [{ text: 'мёд' }] },
  ]);
  expect(blocks.map(({ segments }) => segments)).toEqual([
    [{ segmentIndex: 1, sourceText: 'Зима', wordStartIndex: 0, wordEndIndex: 1 }],
    [],
    [
      { segmentIndex: 2, sourceText: 'Идёт снег. Холодно.', wordStartIndex: 0, wordEndIndex: 3 },
      { segmentIndex: 3, sourceText: 'Я дома.', wordStartIndex: 3, wordEndIndex: 5 },
    ],
    [expect.objectContaining({ segmentIndex: 4 })],
    [expect.objectContaining({ segmentIndex: 5 })],
  ]);
  expect(buildReadingPlaybackBlocks(article, 'sentence')[2]?.segments).toHaveLength(3);
});

test.each([
  { segmentation: 'paragraph', extract: extractReadingArticleSourceSegments },
  { segmentation: 'sentence', extract: extractRussianNewsSourceSegments },
] as const)('by the $segmentation, segments have the numbers of the server', ({ segmentation, extract }) => {
  const paragraph = (value: string) => node('paragraph', text(value));
  const contentJson: ReadingRichTextDocument = {
    type: 'doc',
    content: [
      node('blockquote', paragraph('Тише едешь.'), paragraph('Дальше будешь.')),
      node(
        'bulletList',
        node('listItem', paragraph('Сад'), node('orderedList', node('listItem', paragraph('Яблоня.')))),
      ),
      node('listItem', text('Дом.\rДвор. '), paragraph('Сарай.')),
      paragraph('Конец.'),
    ],
  };
  const blocks = buildReadingPlaybackBlocks(contentJson, segmentation);
  const [, ...sources] = extract({ title: 'Утро', contentJson });
  expect(
    blocks.flatMap(({ segments }) =>
      segments.map(({ segmentIndex, sourceText }) => [segmentIndex, sourceText]),
    ),
  ).toEqual(sources.map(({ segmentIndex, sourceText }) => [segmentIndex, sourceText.replace(/\s+/g, ' ')]));
  const [first] = buildReadingPlaybackBlocks(contentJson, segmentation, 0);
  expect(first?.segments[0]?.segmentIndex).toBe(extract({ title: ' ', contentJson })[0]?.segmentIndex);
  expect(blocks[1]?.block.spans.map((span) => span.text).join('')).toBe('Сад\nЯблоня.');
});

test('a block is translated line by line, or as one run of sentences', () => {
  const translations = [
    { segmentIndex: 2, translationText: ' 下雪了。' },
    { segmentIndex: 3, translationText: '我在家。' },
    { segmentIndex: 4, translationText: ' ' },
  ];
  const segments = [{ segmentIndex: 2 }, { segmentIndex: 3 }, { segmentIndex: 4 }, { segmentIndex: 5 }];
  expect(getReadingPlaybackBlockTranslation(segments, translations, 'paragraph')).toBe('下雪了。\n我在家。');
  expect(getReadingPlaybackBlockTranslation(segments, translations, 'sentence')).toBe('下雪了。我在家。');
});
