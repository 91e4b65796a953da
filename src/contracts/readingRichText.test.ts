/*
 * Checks two ways of taking in an unknown rich text value. The validator must report faults in a
 * fixed order, while the lenient reader must drop broken parts and still give the text that is
 * left. Both tables build most of their inputs with `withNode`, whose trailing valid paragraph
 * supplies text, so the error for empty content does not mix with the fault under test.
 */
import {
  extractReadingArticlePlainText,
  readRichTextDocument,
  validateReadingRichTextDocument,
} from '@/contracts';

const text = { type: 'text', text: 'Дом' };
const paragraph = { type: 'paragraph', content: [text] };

/** A document with this node in front of a valid paragraph. */
const withNode = (node: unknown) => ({ type: 'doc', content: [node, paragraph] });

test.each([
  { because: 'a valid document', value: withNode({ type: 'heading', content: [text] }), errors: [] },
  { because: 'a root of its own', value: paragraph, errors: ['富文本根节点必须是 doc。'] },
  { because: 'no document', value: null, errors: ['富文本节点格式无效。', '文章内容不能为空。'] },
  {
    because: 'no text',
    value: { type: 'doc', content: [{ type: 'paragraph' }] },
    errors: ['文章内容不能为空。'],
  },
  {
    because: 'an unknown node',
    value: withNode({ type: 'table', content: 1 }),
    errors: ['不支持的富文本节点：table。'],
  },
  {
    because: 'a level out of range',
    value: withNode({ type: 'heading', attrs: { level: 4, id: 'a' } }),
    errors: ['heading 只允许 level 属性。', 'heading level 只能是 1、2 或 3。'],
  },
  {
    because: 'a level written as text',
    value: withNode({ type: 'heading', attrs: { level: '2' } }),
    errors: [],
  },
  {
    because: 'a start written as text',
    value: withNode({ type: 'orderedList', attrs: { start: '1' } }),
    errors: ['orderedList start 必须是正整数。'],
  },
  {
    because: 'each fault of a mark counts',
    value: withNode({ ...text, marks: [{ type: 'underline', attrs: {} }, { type: 'bold' }] }),
    errors: ['不支持的文本标记：underline。', '文本标记不允许 attrs。'],
  },
  {
    because: 'a null is something',
    value: withNode({ type: 'paragraph', attrs: null, marks: null, content: null }),
    errors: [
      'paragraph 节点 attrs 必须是对象。',
      'marks 必须是数组。',
      'paragraph 节点的 content 必须是数组。',
    ],
  },
])('$because', ({ value, errors }) => {
  // The `errors` arrays must agree in length and order, so an additional message fails the case
  // too; `plainText` is not compared.
  expect(validateReadingRichTextDocument(value)).toMatchObject({ ok: errors.length === 0, errors });
});

test.each([
  { sent: undefined, text: undefined },
  { sent: {}, text: '' },
  { sent: { type: 'doc', content: 'Дом' }, text: '' },
  { sent: withNode(null), text: 'Дом' },
  { sent: withNode({ type: 'paragraph', content: [{ type: 'text', text: 5 }, text] }), text: 'Дом\n\nДом' },
])('of the document $sent can be read: $text', ({ sent, text: expected }) => {
  const document = readRichTextDocument(sent);
  // `undefined` passes through `&&` as the expected result. In the last row the numeric text is
  // dropped, yet its paragraph still holds «Дом», so two paragraphs remain with one empty line
  // between them.
  expect(document && extractReadingArticlePlainText(document)).toBe(expected);
});
