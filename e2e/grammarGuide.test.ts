import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import {
  button,
  leaveAndReturn,
  loseNextAnswer,
  restartAt,
  scrollTo,
  signInAsNewLearner,
  startAndAgree,
} from './steps';

const GENDER_OF_NOUNS = '/grammar-guide-detail?id=grammar-2-1';
const GENDER_QUIZ = '/grammar-guide-quiz?id=grammar-2-1';

const countRequests = ({ requests }: LearningServer, method: string, path: RegExp) =>
  requests.filter((request) => request.method === method && path.test(request.path)).length;

async function openAsLearner(page: Page, server: LearningServer, path: string) {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, path);
}

test('a guest finds a grammar point, and needs an account for favourites only', async ({ page }) => {
  await startAndAgree(page);
  await button(page, '语法宝典').click();
  await expect(page.getByRole('tab')).toHaveText(['词法132 点 · 11 章', '句法67 点 · 11 章', '收藏0 个']);
  await expect(page.getByText('登录后同步学习进度')).toBeVisible();
  await expect(page.getByRole('heading', { name: '词的组成部分' })).toBeVisible();

  await page.getByRole('tab', { name: /句法/ }).click();
  await button(page, '展开搜索').click();
  await page.getByRole('textbox', { name: '搜索语法点' }).fill('если');
  await button(page, '切换到缩略显示').click();
  await button(page, '查看条件从句讲解').click();
  await expect(page.getByText('20.10 · 主从复合句')).toBeVisible();

  await button(page, '返回').last().click();
  await page.getByRole('tab', { name: /收藏/ }).click();
  await expect(page).toHaveURL('/profile');
});

test('a point explains itself, its examples speak, and its words open the dictionary', async ({
  page,
  server,
}) => {
  await openAsLearner(page, server, GENDER_OF_NOUNS);
  await expect(page.getByText('以辅音或 -\u2060й 结尾的是阳性：стол, музе́й。')).toBeVisible();
  await expect(page.getByText('4.', { exact: true })).toBeVisible();

  const [first, second] = [button(page, '播放例句').first(), button(page, '播放例句').nth(1)];
  await first.click();
  await expect(first).toHaveAttribute('aria-pressed', 'true');
  await second.click();
  await expect(second).toHaveAttribute('aria-pressed', 'true');
  await expect(first).toHaveAttribute('aria-pressed', 'false');

  await button(page, '查看单词 слова́рь').click();
  await expect(page.getByRole('heading', { name: 'слова́рь', exact: true })).toBeVisible();
  await expect(page).toHaveURL(GENDER_OF_NOUNS);
});

test('the next point follows until the last', async ({ page }) => {
  await startAndAgree(page, '/grammar-guide-detail?id=grammar-22-1');
  await button(page, '下一节').click();
  await expect(page.getByRole('heading', { name: '间接引语' })).toBeVisible();
  await expect(button(page, '最后一节')).toBeDisabled();
});

test('the bookmark fills when the server has answered, and the list knows it', async ({ page, server }) => {
  await openAsLearner(page, server, '/grammar');
  await button(page, '开始讲解').first().click();
  const letAnswer = server.hold({ method: 'POST', path: /favorite$/ });

  await button(page, '收藏本节').dblclick();
  await expect.poll(() => countRequests(server, 'POST', /favorite$/)).toBe(1);
  await expect(button(page, '收藏本节')).toBeVisible();
  letAnswer();
  await expect(button(page, '取消收藏')).toBeVisible();
  expect(countRequests(server, 'POST', /favorite$/)).toBe(1);

  await button(page, '返回').last().click();
  await expect(page.getByRole('tab', { name: '收藏 1 个' })).toBeVisible();
  await expect(page.getByRole('img', { name: '已收藏' })).toHaveCount(1);
});

test('a wrong answer shows the right one, and is still there after a reload', async ({ page, server }) => {
  await openAsLearner(page, server, GENDER_QUIZ);
  const expectGraded = async () => {
    await expect(page.getByRole('radio', { name: 'A Мой，答错了' })).toBeDisabled();
    await expect(page.getByRole('radio', { name: 'C Моя́，正确答案' })).toBeDisabled();
    await expect(page.getByText('正确答案：Моя́')).toBeVisible();
  };
  await expect(button(page, '提交答案')).toBeDisabled();
  await page.getByRole('radio', { name: 'A Мой' }).click();
  await button(page, '提交答案').dblclick();
  await expectGraded();
  expect(countRequests(server, 'POST', /answers$/)).toBe(1);

  await page.reload();
  await expectGraded();
  await button(page, '下一题').click();
  await expect(page.getByText('第 2/5 题')).toBeVisible();
  await page.getByRole('radio', { name: 'A день' }).click();
  await button(page, '上一题').click();
  await expectGraded();
  await button(page, '下一题').click();
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(0);
});

test('neither a silent list behind the quiz nor a failed refresh gets in the way of its answers', async ({
  page,
  server,
}) => {
  await openAsLearner(page, server, GENDER_OF_NOUNS);
  await button(page, '练习').click();
  await page.getByRole('radio', { name: 'C Моя́' }).click();
  server.force({ path: '/grammar-guide/points' }, { kind: 'hang' });
  await button(page, '提交答案').click();
  await expect(page.getByText('回答正确')).toBeVisible();

  await button(page, '下一题').click();
  server.force({ path: /quiz$/ }, { kind: 'answer', status: 500 });
  await page.getByRole('radio').first().click();
  await button(page, '提交答案').click();
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(page.getByText('第 2/5 题')).toBeVisible();
  await expect(page.getByRole('radio').first()).toBeDisabled();
});

test('a failed answer can be sent again; after the last question the quiz leads back', async ({
  page,
  server,
}) => {
  await openAsLearner(page, server, GENDER_QUIZ);
  const body = { message: '阅卷老师去喝茶了。' };
  server.force({ path: /answers$/ }, { kind: 'answer', status: 500, body }, 1);
  await page.getByRole('radio', { name: 'C Моя́' }).click();
  await button(page, '提交答案').click();
  await expect(page.getByRole('alert')).toHaveText(body.message);
  await button(page, '提交答案').click();
  await expect(page.getByText('回答正确')).toBeVisible();

  for (const number of [2, 3, 4, 5]) {
    await button(page, '下一题').click();
    await expect(page.getByText(`第 ${number}/5 题`)).toBeVisible();
    await page.getByRole('radio').first().click();
    await button(page, '提交答案').click();
  }
  await button(page, '返回详情').click();
  await expect(page.getByRole('heading', { name: '名词的性' })).toBeVisible();
  await restartAt(page, '/grammar');
  await expect(page.getByText('俄语语法体系 · 已学习 1/199')).toBeVisible();
  await expect(page.getByText('已答 5/995 题 · 收藏 0')).toBeVisible();
});

test('an answer whose grade was lost still counts, and it alone is marked', async ({ page, server }) => {
  await openAsLearner(page, server, GENDER_QUIZ);
  await loseNextAnswer(page, '/quiz/answers');
  await page.getByRole('radio', { name: 'A Мой' }).click();
  await button(page, '提交答案').click();
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('radio', { name: 'B Моё' }).click();
  await button(page, '提交答案').click();
  await expect(page.getByRole('radio', { checked: true })).toHaveAccessibleName('A Мой，答错了');
});

test('the overview needs no server', async ({ page, server }) => {
  await startAndAgree(page);
  await server.close();
  await restartAt(page, '/grammar-overview');
  await expect(page.getByText('132 点')).toHaveCount(2);
  await expect(page.getByText('67 点')).toHaveCount(2);
  await expect(page.getByLabel('199 个知识点')).toBeVisible();
});

test('a refresh that fails costs nobody the place in the list, nor in a lesson', async ({ page, server }) => {
  await page.clock.install();
  const returnInVain = async () => {
    const recover = server.force({ path: /^\/grammar-guide\/points/ }, { kind: 'answer', status: 500 });
    await page.clock.fastForward(180_000);
    await leaveAndReturn(page);
    await page.clock.runFor(1_000);
    await expect(page.getByRole('alert').first()).toBeVisible();
    recover();
  };
  await openAsLearner(page, server, '/grammar');
  await scrollTo(page, '名词复数第二格');
  await returnInVain();
  await expect(page.getByText('名词复数第二格')).toBeInViewport();

  await restartAt(page, GENDER_OF_NOUNS);
  await scrollTo(page, '下一节');
  await returnInVain();
  await button(page, '重试').click();
  await expect(button(page, '重试')).toHaveCount(0);
  await expect(page.getByText('下一节')).toBeInViewport();
});
