import { expect, test } from './fixtures';
import { failAfterFirstPage, openProfile, scrollTo, signInAsNewLearner, startAndAgree } from './steps';

test('opening an unread announcement clears its dot in the list', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '公告列表' }).click();

  const announcement = page.getByRole('button', { name: '没有网，也能查词' });
  await expect(announcement.getByRole('img', { name: '未读' })).toBeVisible();
  await announcement.click();
  await expect(page.getByText('公告详情')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).last().click();

  await expect(announcement.getByRole('img', { name: '未读' })).toBeHidden();
  await expect(page.getByRole('img', { name: '未读' }).first()).toBeVisible();
});

test('a list asks for each page once while scrolling, and again only when told to', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await openProfile(page);
  const askedPages = () =>
    server.requests.flatMap(({ path }) => /^\/announcements\?.*\bpage=(\d+)/.exec(path)?.[1] ?? []);

  const letAnswer = failAfterFirstPage(server, '/announcements', 500);
  await page.getByRole('button', { name: '公告列表' }).click();
  await scrollTo(page, '加载更多失败');
  // The cache tries once more by itself.
  expect(askedPages()).toEqual(['1', '2', '2']);
  await page.mouse.wheel(0, -2000);
  await scrollTo(page, '加载更多失败');
  expect(askedPages()).toEqual(['1', '2', '2']);

  letAnswer();
  await page.getByRole('button', { name: '重试' }).click();
  await scrollTo(page, '已经到底了');
  expect(askedPages()).toEqual(['1', '2', '2', '2']);
  await expect(page.getByText('欢迎来到沐澜语舍')).toBeVisible();
});

test('a wide table scrolls, a picture opens large, and only web links are links', async ({
  page,
  server,
}) => {
  const picture = `${server.apiBaseUrl}/announcements/pictures/castle-and-lock.png`;
  const columns = ['一', '二', '三', '四', '五', '六', '七', '八'].join(' | ');
  const markdown = [
    `| ${columns} |\n|${'---|'.repeat(8)}\n| ${columns} |`,
    `![城堡](${picture})`,
    '[危险](javascript:alert(1)) [安全](https://example.org)',
  ].join('\n\n');
  const announcement = {
    title: '表格',
    publishedAt: '2026-03-07T10:00:00+08:00',
    markdownRendered: markdown,
  };
  server.force({ path: '/announcements/wide' }, { kind: 'answer', status: 200, body: { announcement } });
  await startAndAgree(page, '/announcement-detail?id=wide');

  const lastColumn = page.getByText('八').first();
  await expect(lastColumn).not.toBeInViewport();
  await page.getByText('一', { exact: true }).first().hover();
  await page.mouse.wheel(800, 0);
  await expect(lastColumn).toBeInViewport();

  await page.getByRole('button', { name: '城堡' }).click();
  await expect(page.getByRole('dialog').getByRole('img')).toBeVisible();
  await page.getByRole('button', { name: '关闭图片预览' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();

  await expect(page.getByRole('link', { name: '安全' })).toBeVisible();
  await expect(page.getByText('[危险](javascript:alert(1))')).toBeVisible();
});

test('a guest is led from a learners-only announcement to the sign-in card', async ({ page }) => {
  await startAndAgree(page, '/announcement-detail?id=testers-wanted');
  await expect(page.getByText('登录后查看', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: '去登录' }).click();
  await expect(page.getByRole('textbox', { name: '邀请码' })).toBeVisible();
});
