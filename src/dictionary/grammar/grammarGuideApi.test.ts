import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../../test/answerRequests';
import { fetchAllGrammarGuidePoints, fetchGrammarGuidePointDetail } from './grammarGuideApi';

beforeEach(unlockPrivacyNetworkForSession);

const readQuery = (url: string) => Object.fromEntries(new URL(url).searchParams);

test('pages after the first are fetched together, and joined in their order', async () => {
  let answerSecondPage = () => {};
  const requests = answerRequests(async ({ url }) => {
    const { page } = readQuery(url);
    if (page === '2') await new Promise<void>((resolve) => (answerSecondPage = resolve));
    if (page === '3') answerSecondPage();
    const meta = { page: Number(page), pageSize: 100, total: 203, totalPages: 3 };
    return { body: { items: [{ id: page, title: '名词' }], chapters: [], meta } };
  });

  const filters = { keyword: '', categoryType: undefined, favoriteOnly: false };
  const list = await fetchAllGrammarGuidePoints(filters, null);
  expect(list.items.map(({ id }) => id)).toEqual(['1', '2', '3']);
  expect(list.meta).toMatchObject({ pageSize: 203, totalPages: 1 });
  expect(readQuery(requests[0]!.url)).toEqual({ favoriteOnly: 'false', page: '1', pageSize: '100' });
});

test('one page that fails fails the whole list', async () => {
  answerRequests(({ url }) =>
    readQuery(url).page === '2'
      ? new Response('<h1>Bad gateway</h1>', { status: 502 })
      : { body: { items: [], chapters: [], meta: { page: 1, pageSize: 100, total: 150, totalPages: 2 } } },
  );
  await expect(fetchAllGrammarGuidePoints({}, null)).rejects.toMatchObject({
    message: '语法宝典请求失败，请稍后重试。',
    status: 502,
  });
});

test('an id keeps within its place in the path', async () => {
  const requests = answerRequests(() => ({ body: { point: { id: 'a/b c', title: '名词' } } }));
  await fetchGrammarGuidePointDetail('a/b c', null);
  expect(requests[0]!.url).toMatch(/\/grammar-guide\/points\/a%2Fb%20c$/);
});
