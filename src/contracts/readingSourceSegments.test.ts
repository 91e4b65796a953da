/*
 * Follows one article from its rich text to numbered, hashed segments and on to the check of its
 * translations. The shared `contentJson` holds a hard break and a list nested in a list item, the
 * two places where cutting by line and by sentence differ. Expected values are written out in
 * full, since stored audio and translations depend on the same cuts, indexes and hashes.
 */
import {
  extractArticleWorkflowSourceSegments,
  extractReadingArticleSourceSegments,
  extractRussianNewsSourceSegments,
  getReadingArticleSourceHash,
  type ReadingRichTextDocument,
  type ReadingRichTextNode,
  validateReadingArticleTranslationSegments,
} from '@/contracts';

const text = (value: string): ReadingRichTextNode => ({ type: 'text', text: value });
const paragraph = (...content: ReadingRichTextNode[]): ReadingRichTextNode => ({
  type: 'paragraph',
  content,
});
const item = (...content: ReadingRichTextNode[]): ReadingRichTextNode => ({ type: 'listItem', content });
const lineBreak: ReadingRichTextNode = { type: 'hardBreak' };

const contentJson: ReadingRichTextDocument = {
  type: 'doc',
  content: [
    paragraph(text('Раз. Два.'), lineBreak, text('Три.')),
    {
      type: 'bulletList',
      content: [
        item(paragraph(text('Дом.'))),
        item(paragraph(text('Сад:')), {
          type: 'orderedList',
          content: [item(paragraph(text('Яблоня.'))), item(paragraph(text('Груша.')))],
        }),
      ],
    },
  ],
};

test('the hash that the server stored still belongs to the text', () => {
  // A literal value, because comparing two computed hashes would not notice a changed constant or
  // mixing step.
  expect(getReadingArticleSourceHash('abc')).toBe('7a91f9f91ac18c8d');
  expect(getReadingArticleSourceHash(' \n abc\t')).toBe('7a91f9f91ac18c8d');
});

test('an article is cut into lines, a list inside an item with that item', () => {
  const segments = extractReadingArticleSourceSegments({ title: 'Утро. День.\n\n', contentJson });
  expect(segments.map(({ blockType, sourceText }) => [blockType, sourceText])).toEqual([
    ['title', 'Утро. День.'],
    ['paragraph', 'Раз. Два.'],
    ['paragraph', 'Три.'],
    ['listItem', 'Дом.'],
    ['listItem', 'Сад:'],
    ['listItem', 'Яблоня.'],
    ['listItem', 'Груша.'],
  ]);
  // The title takes index 0 and the two lines of the paragraph take 1 and 2, so «Дом.» is at 3.
  expect(segments[3]).toMatchObject({ segmentIndex: 3, sourceHash: getReadingArticleSourceHash('Дом.') });
});

test('news is cut into sentences unless it asks for lines; an empty title has no place', () => {
  const news = { title: ' ', contentJson };
  // «Сад:» ends in no sentence mark, so once the line feeds are gone it runs on into «Яблоня.»,
  // where cutting by line gives two segments.
  const sentences = ['Раз.', 'Два.', 'Три.', 'Дом.', 'Сад: Яблоня.', 'Груша.'];
  expect(extractRussianNewsSourceSegments(news).map((segment) => segment.sourceText)).toEqual(sentences);
  // Without a `targetType` the workflow function takes the article path, which cuts by line as
  // well.
  expect(extractRussianNewsSourceSegments({ ...news, segmentationMode: 'paragraph' })).toEqual(
    extractArticleWorkflowSourceSegments(news),
  );
});

test.each([
  { indexes: [0, 1], errors: [] },
  { indexes: [0, 0], errors: ['翻译段落 1 重复。', '缺少第 2 段中文翻译。'] },
  {
    indexes: [0, 1, 5],
    errors: ['翻译段落 6 没有对应的原文段落。', '中文翻译段落数量必须与原文可读段落数量一致。'],
  },
])('translations of the segments $indexes', ({ indexes, errors }) => {
  // Title and paragraph make two sources, indexes 0 and 1. That is why [0, 0] raises no error
  // about the count, while [0, 1, 5] does.
  const sources = extractReadingArticleSourceSegments({
    title: 'Утро',
    contentJson: { type: 'doc', content: [paragraph(text('Дом.'))] },
  });
  const translations = indexes.map((segmentIndex) => ({ segmentIndex, translationText: '译文' }));
  expect(validateReadingArticleTranslationSegments(sources, translations)).toMatchObject({
    ok: errors.length === 0,
    errors,
  });
});
