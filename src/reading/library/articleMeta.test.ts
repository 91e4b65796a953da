import { formatArticleMeta, labelDate } from './articleMeta';

const noon = '2024-03-07T12:00:00';

test.each([
  { meta: formatArticleMeta(noon, 180), expected: '2024/03/07 · 180 个单词' },
  { meta: formatArticleMeta(noon, 0, undefined, false), expected: '0 个单词' },
  { meta: formatArticleMeta('soon', undefined), expected: '' },
  {
    meta: formatArticleMeta(noon, 180, labelDate('收藏于', noon)),
    expected: '收藏于 2024/03/07 · 180 个单词',
  },
  { meta: formatArticleMeta(noon, 180, labelDate('收藏于', 'soon')), expected: '180 个单词' },
])('a card says “$expected” of when and how long', ({ meta, expected }) => {
  expect(meta).toBe(expected);
});
