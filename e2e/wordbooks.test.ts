import type { Page } from '@playwright/test';
import type { Learner } from '../learning-server/learners';
import type { LearningServer } from '../learning-server/server';
import { expect, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

/** A learner who studies these wordbooks, at the place that shows them. */
async function openWordbooks(page: Page, server: LearningServer, bookIds: string[]): Promise<Learner> {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  for (const id of bookIds) server.world.wordbooks.selected.save(learner, id);
  await page.getByRole('button', { name: '词书', exact: true }).click();
  return learner;
}

const countCalls = ({ requests }: LearningServer, method: string, path: string) =>
  requests.filter((request) => request.method === method && request.path.startsWith(path)).length;

test('a guest looks at all wordbooks, asked for once and without a name', async ({ page, server }) => {
  await startAndAgree(page);
  await page.getByRole('button', { name: '词书', exact: true }).click();
  await page.getByRole('button', { name: /^俄式餐桌/ }).click();
  await expect(page.getByText('已学 0 词')).toBeVisible();
  await expect(page.getByText('未找到当前词书')).toBeHidden();

  const [asked, ...others] = server.requests.filter(({ path }) => path.startsWith('/dictionary/study'));
  expect(others).toEqual([]);
  expect(asked).toMatchObject({ path: '/dictionary/study/books' });
  expect(asked?.headers.authorization).toBeUndefined();

  await page.getByRole('button', { name: '加入我的词书' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  await expect(page.getByRole('textbox', { name: '邀请码' })).toBeVisible();
});

test('a way of study that was chosen for a wordbook holds, and leads to its lessons', async ({
  page,
  server,
}) => {
  await openWordbooks(page, server, ['family']);
  await page.getByRole('button', { name: '选择背词模式，当前为传统' }).click();
  await page.getByRole('button', { name: '电台' }).click();
  await restartAt(page, '/vocab-list');
  await expect(page.getByRole('button', { name: '选择背词模式，当前为电台' })).toBeVisible();
  await page.getByRole('button', { name: '开始学习' }).click();
  await expect(page.getByText('电台模式')).toBeVisible();
  await expect(page).toHaveURL(
    '/vocab-study-groups?collectionId=family&mode=radio&sourceType=wordCollection',
  );
});

test('a wordbook leaves the list after two questions and one request, and stays when that fails', async ({
  page,
  server,
}) => {
  await openWordbooks(page, server, ['family', 'nature']);
  // The question names the wordbook too.
  const family = page.getByRole('button', { name: '打开“我的家人和朋友”操作菜单' });
  const removeFamily = async () => {
    await family.click();
    await page.getByRole('button', { name: '移除词书' }).click();
    await page.getByRole('button', { name: '移出', exact: true }).dblclick();
  };
  const path = '/dictionary/study/active-wordbooks';
  server.force(
    { method: 'DELETE', path },
    { kind: 'answer', status: 500, body: { message: '服务器正在整理词书。' } },
    1,
  );
  await removeFamily();
  await expect(page.getByText('服务器正在整理词书。')).toBeVisible();
  await expect(family).toBeVisible();

  await removeFamily();
  await expect(page.getByRole('button', { name: '打开“从白桦林到贝加尔湖”操作菜单' })).toBeVisible();
  await expect(family).toBeHidden();
  expect(countCalls(server, 'DELETE', path)).toBe(2);
});

test('the catalogue is searched when the learner says so; an added wordbook is on the list', async ({
  page,
  server,
}) => {
  await openWordbooks(page, server, []);
  await page.getByRole('button', { name: '添加词书' }).click();
  await page.getByRole('button', { name: '展开搜索' }).click();
  const search = page.getByRole('textbox', { name: '搜索词书名称、类型、等级' });
  await search.fill('宿舍');
  await expect(page.getByRole('button', { name: '添加“数字、星期和钟点”' })).toBeVisible();
  await search.press('Enter');
  await expect(page.getByRole('button', { name: '添加“数字、星期和钟点”' })).toBeHidden();
  await page.getByRole('button', { name: '校园留学', exact: true }).click();
  await expect
    .poll(() => server.requests.map(({ path }) => decodeURIComponent(path)))
    .toContain('/dictionary/study/books?keyword=宿舍&tagId=campus&page=1&pageSize=20');
  expect(countCalls(server, 'GET', '/dictionary/study/books?keyword')).toBe(2);

  await page.getByRole('button', { name: '添加“宿舍里的小日子”' }).dblclick();
  await expect(page.getByRole('button', { name: '开始学习' })).toBeVisible();
  await expect(page.getByText('宿舍里的小日子')).toBeVisible();
  expect(countCalls(server, 'POST', '/dictionary/study/active-wordbooks')).toBe(1);
});

test('tags that could not be read come with the next try, though the wordbooks are there', async ({
  page,
  server,
}) => {
  const letAnswer = server.force({ path: '/dictionary/study/book-tags' }, { kind: 'answer', status: 500 });
  await openWordbooks(page, server, []);
  await page.getByRole('button', { name: '添加词书' }).click();
  const retry = page.getByRole('button', { name: '重试' });
  await expect(retry).toBeAttached();
  letAnswer();
  await retry.click();
  await expect(page.getByRole('button', { name: '生活主题', exact: true })).toBeVisible();
});

test('a wordbook that was just added stays when an older removal answers late', async ({ page, server }) => {
  await openWordbooks(page, server, ['family']);
  let letAnswer = () => {};
  const isAnswered = new Promise<void>((resolve) => (letAnswer = resolve));
  await page.route(/active-wordbooks\?/, async (route) => {
    const response = await route.fetch();
    if (route.request().method() === 'DELETE') await isAnswered;
    await route.fulfill({ response });
  });
  await page.getByRole('button', { name: '打开“我的家人和朋友”操作菜单' }).click();
  await page.getByRole('button', { name: '移除词书' }).click();
  await page.getByRole('button', { name: '移出', exact: true }).click();
  await page.getByRole('button', { name: '添加词书' }).click();
  await page.getByRole('button', { name: '添加“数字、星期和钟点”' }).click();
  letAnswer();
  await expect(page.getByRole('button', { name: '打开“我的家人和朋友”操作菜单' })).toBeHidden();
  await expect(page.getByRole('button', { name: '打开“数字、星期和钟点”操作菜单' })).toBeVisible();
});

test('the page of a wordbook tells no figures that nobody has told it', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const letAnswer = server.force({ path: '/dictionary/study/books' }, { kind: 'answer', status: 500 });
  await restartAt(page, '/vocab');
  await expect(page.getByText(/词书详情同步失败/)).toBeVisible();
  await expect(page.getByText(/\d/)).toHaveCount(0);
  letAnswer();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.getByText('共 220 词')).toBeVisible();
  const words = server.world.wordbooks.findBook('starter').items.slice(0, 3);
  await expect(page.getByText(words.map(({ text }) => text).join(' / '))).toBeVisible();
});

test('lessons show what was learned in the last one, though it is saved only after the learner has left', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/vocab-study-groups?collectionId=family');
  await page.getByRole('button', { name: /^全家福/ }).click();
  const letAnswer = server.hold({ path: '/dictionary/study/progress/learned' });
  await page.getByRole('button', { name: '点击查看词义' }).first().click();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText(/已学 0\//)).toBeVisible();
  letAnswer();
  await expect(page.getByText(/已学 1\//)).toBeVisible();
});

test('who has as many wordbooks as allowed is told so, without a request', async ({ page, server }) => {
  await openWordbooks(page, server, ['family', 'nature', 'money']);
  await page.getByRole('button', { name: '添加词书' }).click();
  await page.getByRole('button', { name: '名额已满“数字、星期和钟点”' }).click();
  await expect(page.getByText('当前最多可选择 3 本词书，请先取消一本再添加。')).toBeVisible();
  expect(countCalls(server, 'POST', '/dictionary/study/active-wordbooks')).toBe(0);
});

test('lessons are cut as the learner likes, and the last one entered is found again', async ({
  page,
  server,
}) => {
  await openWordbooks(page, server, ['starter']);
  await page.getByRole('button', { name: '开始学习' }).click();
  await expect(page.getByText('每组 50 词 · 已学 0/220')).toBeVisible();
  await page.getByRole('button', { name: '设置每组词数' }).click();
  await page.getByRole('button', { name: '10', exact: true }).click();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('每组 10 词 · 已学 0/220')).toBeVisible();
  await page.reload();
  await expect(page.getByText('每组 10 词 · 已学 0/220')).toBeVisible();

  // On the second page.
  const lastLesson = page.getByRole('button').filter({ hasText: /^22/ });
  await page.mouse.move(195, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 900);
    await expect(lastLesson).toBeInViewport({ timeout: 200 });
  }).toPass();
  await lastLesson.click();
  await expect(page).toHaveURL(/groupIndex=22&groupSize=10&groupStart=210/);
  await page.getByRole('button', { name: '返回' }).click();
  await expect(lastLesson).toBeInViewport();
  await page.mouse.move(195, 500);
  await page.mouse.wheel(0, -3000);
  await expect(lastLesson).not.toBeInViewport();
  await page.getByRole('button', { name: '回到上次进入的组' }).click();
  await expect(lastLesson).toBeInViewport();
});

test('lessons that are on screen stay when the server fails; without any, the learner may try again', async ({
  page,
  server,
}) => {
  const path = '/dictionary/study/books/groups';
  const letAnswer = server.force({ path }, { kind: 'answer', status: 500 });
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/vocab-study-groups?collectionId=family');
  await expect(page.getByText('词书加载失败')).toBeVisible();
  letAnswer();
  await page.getByRole('button', { name: '重试' }).click();
  const lesson = page.getByRole('button', { name: /^全家福/ });
  await expect(lesson).toBeVisible();

  server.force({ path }, { kind: 'answer', status: 500 });
  await lesson.click();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText('加载更多失败')).toBeVisible();
  await expect(lesson).toBeVisible();
});
