import { formatPodcastDefinitionPreview } from '@/contracts';

test.each([
  { definition: 'n. 书; (口语) 书本；书', gloss: '书；书本' },
  { definition: '1. 家\n2) 房子；(3) 楼；（4）屋', gloss: '家；房子；楼；屋' },
  { definition: 'adj. 好的, 美丽的', gloss: '好的,美丽的' },
  { definition: 'сущ. кни́га; [旧] 典籍 ', gloss: '典籍' },
  { definition: undefined, gloss: '' },
])('$definition is shown as $gloss', ({ definition, gloss }) => {
  expect(formatPodcastDefinitionPreview(definition)).toBe(gloss);
});
