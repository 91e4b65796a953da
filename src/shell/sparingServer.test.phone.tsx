import { openRoute, routeNames } from '../../test/openRoute';
import type { Sparing } from '../../test/sparingServer';
import { queryClient } from '@/session/queryClient';

let mockSparing: Sparing;
jest.mock('@/session/answers', () => {
  const actual = jest.requireActual('@/session/answers');
  const { createSparingParser } = jest.requireActual('../../test/sparingServer');
  return { ...actual, parseAnswer: createSparingParser(actual, () => mockSparing) };
});

const BROKEN = /OUTSIDE OF TEXT|应用暂时无法继续运行|undefined|null|NaN|1970|Invalid Date/;
/** A separator with nothing on one of its sides. */
const LOOSE_SEPARATOR = /^\s*[·，]|[·，]\s*$/m;
/** A page that has its main content shows it. Sounds without an address are none. */
const FAILURE = /(?<!音频资源)(加载|读取|获取|请求)失败/;

const VILLAGE_LESSON =
  'sourceType=beginnerVillage&releaseId=release-1&topicId=greetings&collectionId=greetings&groupIndex=1&groupSize=10&groupStart=0';
const pages: { name: string; parameters?: string }[] = [
  ...routeNames.map((name) => ({ name })),
  { name: 'vocab-choice', parameters: VILLAGE_LESSON },
  { name: 'vocab-flashcard', parameters: VILLAGE_LESSON },
];

describe.each(['missing', 'in another form'] as const)(
  'a server for which what is optional is %s',
  (sparing) => {
    beforeAll(() => {
      mockSparing = sparing;
      queryClient.clear();
    });

    test.each(pages)('leaves /$name whole', async ({ name, parameters }) => {
      const { texts, complaints } = await openRoute(name, parameters);

      expect(complaints).toEqual([]);
      expect(texts).not.toBe('');
      expect(texts).not.toMatch(BROKEN);
      expect(texts).not.toMatch(LOOSE_SEPARATOR);
      expect(texts).not.toMatch(FAILURE);
    });
  },
);
