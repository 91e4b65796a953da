import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { restartAt, scrollTo, signInAsNewLearner, startAndAgree } from './steps';

const cards = (page: Page) => page.getByRole('button').filter({ hasText: '个单词' });

/** The queries that were asked of a list, oldest first. */
const listQueries = ({ requests }: LearningServer, path: string) =>
  requests
    .filter((request) => request.path.startsWith(`${path}?`))
    .map((request) => decodeURIComponent(request.path.slice(path.length + 1)));

test('a guest looks through the articles, opens one and finds it in the history', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await page.getByRole('button', { name: '阅读', exact: true }).click();
  await expect(cards(page)).toHaveCount(10);
  expect(listQueries(server, '/reading/articles')).toEqual(['page=1&pageSize=10']);
  expect(server.requests.find(({ path }) => path.startsWith('/reading'))?.headers.authorization).toBe(
    undefined,
  );

  await scrollTo(page, '已经到底了');
  await cards(page).filter({ hasText: 'Кто последний?' }).click();
  await expect(page).toHaveURL('/profile');
  await restartAt(page, '/reading-history');
  await expect(cards(page)).toContainText(['Кто последний?']);
  await expect(cards(page)).toContainText([/阅读于 \d{4}\/\d\d\/\d\d · 193 个单词/]);
});

test('tags and a submitted keyword narrow the list', async ({ page, server }) => {
  await startAndAgree(page, '/reading');
  await expect(cards(page)).toHaveCount(10);
  await page.getByRole('button', { name: /标签筛选/ }).click();
  for (const tag of ['B1', '科技']) await page.getByRole('button', { name: tag, exact: true }).click();
  await expect(cards(page)).toHaveText([/Кто последний/]);

  await page.getByRole('button', { name: '搜索' }).click();
  const field = page.getByPlaceholder('搜索文章关键词');
  await field.fill('  доставка ');
  await page.getByRole('button', { name: 'B1', exact: true }).click();
  await expect(cards(page)).toHaveCount(5);
  await field.press('Enter');
  await expect(cards(page)).toHaveText([/Бесплатная доставка/]);
  expect(listQueries(server, '/reading/articles')).toEqual([
    'page=1&pageSize=10',
    'page=1&pageSize=10&tags=B1',
    'page=1&pageSize=10&tags=B1&tags=科技',
    'page=1&pageSize=10&tags=科技',
    'keyword=доставка&page=1&pageSize=10&tags=科技',
  ]);
});

test('a learner sees which news is saved and read, and no token goes with the news itself', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  server.world.reading.news.saved.save(learner, 'swifts');
  await restartAt(page, '/russian-news');
  const swifts = cards(page).filter({ hasText: 'Стрижи' });
  await expect(swifts).toContainText('已收藏');
  await expect(page.getByText('已收藏')).toHaveCount(1);
  const news = server.requests.filter(({ path }) => path.startsWith('/russian-news/articles'));
  expect(news.map(({ headers }) => headers.authorization)).toEqual([undefined]);

  await cards(page).filter({ hasText: 'Билет' }).click();
  await page.getByRole('button', { name: '收藏新闻' }).click();
  await expect(page.getByRole('button', { name: '取消收藏' })).toBeVisible();
  await page.goBack();
  await expect(cards(page).filter({ hasText: 'Билет' })).toContainText('已收藏');

  await page.getByRole('button', { name: '打开俄语热点收藏' }).click();
  await expect(page.getByRole('heading', { name: '新闻收藏' })).toBeVisible();
  await expect(cards(page).last()).toContainText(/雨燕能连续十个月不落地.*收藏于 \d{4}/);
});

test('an opened podcast is marked as played, and the history has it first', async ({ page }) => {
  const episodes = page.getByRole('button').filter({ hasText: /学习词|播放于/ });
  await startAndAgree(page, '/podcasts');
  await page.getByRole('button', { name: '搜索' }).click();
  await page.getByPlaceholder('搜索播客标题').fill('打错');
  await page.getByPlaceholder('搜索播客标题').press('Enter');
  await expect(episodes).toHaveText(['Вы не туда попали11 个学习词']);

  await episodes.click();
  await expect(page).toHaveURL('/podcast-detail?id=wrong-number');
  await page.goBack();
  await expect(episodes).toHaveText(['Вы не туда попали已播放 · 11 个学习词']);
  await page.getByRole('button', { name: '打开播客历史' }).click();
  await expect(episodes.last()).toHaveText(/^Вы не туда попали播放于 \d{4}\/\d\d\/\d\d$/);
});
