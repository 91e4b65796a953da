import type { Page } from '@playwright/test';
import type { Learner } from '../learning-server/learners';
import type { LearningServer } from '../learning-server/server';
import { expect, test } from './fixtures';
import { button, loseNextAnswer, openProfile, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const WEEKEND = 'paper-18';
const THOUSAND = 'paper-15';

/** A learner with these papers in the bank, at the tab that shows them. */
async function openBank(page: Page, server: LearningServer, paperIds: string[]): Promise<Learner> {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  for (const id of paperIds) server.world.exams.selected.save(learner, id);
  await page.getByRole('button', { name: '做题', exact: true }).click();
  return learner;
}

function listCalls({ requests }: LearningServer, method: string, path: string) {
  return requests
    .filter((request) => request.method === method && request.path.startsWith(`/exam-papers${path}`))
    .map((request) => ({
      query: Object.fromEntries(new URL(request.path, 'http://api').searchParams),
      body: request.body as Record<string, unknown>,
    }));
}

async function openLessons(page: Page): Promise<void> {
  const category = 'category=grammar&practiceCategoryKey=grammar:default&canCustomizeGroupSize=true';
  await restartAt(page, `/question-practice-lessons?paperId=${THOUSAND}&${category}`);
  await page.getByText('第 1–20 题').waitFor();
}

const pickSize = async (page: Page, size: string) => {
  await page.getByRole('button', { name: '设置每组题数' }).click();
  await page.getByRole('button', { name: size, exact: true }).click();
  await page.getByRole('button', { name: '保存' }).click();
};

test('a paper leaves the bank after two questions', async ({ page, server }) => {
  await openBank(page, server, [WEEKEND, THOUSAND]);
  await page.getByRole('button', { name: '打开“语法千题大通关”操作菜单' }).click();
  await page.getByRole('button', { name: '移出题库' }).click();
  await expect(page.getByText('移出我的题库？')).toBeVisible();
  expect(listCalls(server, 'DELETE', '')).toEqual([]);
  await page.getByRole('button', { name: '移出', exact: true }).click();
  await expect(page.getByText('语法千题大通关')).toHaveCount(0);
  await expect(page.getByRole('button', { name: '打开“周末快练：四样各来一点”操作菜单' })).toBeVisible();
  expect(listCalls(server, 'DELETE', `/active/${THOUSAND}`)).toMatchObject([
    { query: { idempotencyKey: expect.stringMatching(/^exam-paper-remove-\d+-[a-z\d]+$/) } },
  ]);
});

test('a removal that waits for its turn stays the wish of the learner who asked for it', async ({
  page,
  server,
}) => {
  await openBank(page, server, [WEEKEND]);
  await button(page, '添加题库').click();
  const release = server.hold({ method: 'POST', path: '/exam-papers/active' });
  await button(page, '添加题库“考研俄语模拟卷”').click();
  await page.goBack();
  await button(page, /^打开“周末快练/).click();
  await button(page, '移出题库').click();
  await button(page, '移出').click();

  await openProfile(page);
  await button(page, '退出登录').click();
  await button(page, '确认').click();
  await signInAsNewLearner(page, server);
  release();
  const findRemoval = () => server.requests.find(({ method }) => method === 'DELETE');
  await expect.poll(findRemoval).toBeDefined();
  const addition = server.requests.find(({ method, path }) => method === 'POST' && /active$/.test(path));
  expect(findRemoval()?.headers.authorization).toBe(addition?.headers.authorization);
});

test('the catalogue is searched by type and tag together', async ({ page, server }) => {
  await openBank(page, server, []);
  await page.getByRole('button', { name: '添加题库' }).click();
  await page.getByRole('button', { name: '模拟题' }).click();
  await page.getByRole('button', { name: '考研', exact: true }).click();
  await expect(page.getByRole('button', { name: '查看题库“考研俄语模拟卷”' })).toBeVisible();
  await expect(page.getByRole('button', { name: /^查看题库/ })).toHaveCount(1);
  await page.getByRole('button', { name: '全部' }).click();
  await expect(page.getByRole('button', { name: /^查看题库/ })).toHaveCount(2);
  expect(listCalls(server, 'GET', '?').map(({ query }) => query)).toEqual([
    { pageSize: '20', page: '1' },
    { catalogType: 'mock', pageSize: '20', page: '1' },
    { catalogType: 'mock', tagId: '考研', pageSize: '20', page: '1' },
    { tagId: '考研', pageSize: '20', page: '1' },
  ]);
});

test('a paper is added once, however often it is tried, and none to a full bank', async ({
  page,
  server,
}) => {
  await openBank(page, server, [WEEKEND, THOUSAND]);
  await page.getByRole('button', { name: '添加题库' }).click();
  const add = page.getByRole('button', { name: '添加题库“考研俄语模拟卷”' });
  server.force({ method: 'POST', path: '/exam-papers/active' }, { kind: 'answer', status: 500 }, 1);
  await add.click();
  await expect(page.getByText('试卷请求失败，请稍后重试。')).toBeVisible();
  await add.click();
  await page.getByRole('dialog', { name: '添加成功' }).getByRole('button', { name: '留在本页' }).click();
  await expect(page.getByRole('button', { name: '移除题库“考研俄语模拟卷”' })).toBeVisible();

  await page.getByRole('button', { name: '添加题库“大学俄语四级模拟卷（一）”' }).click();
  await expect(page.getByText('当前最多可同时学习 3 张试卷，请先移除一张再添加。')).toBeVisible();
  const [failed, repeated, ...others] = listCalls(server, 'POST', '/active');
  expect(repeated).toEqual(failed);
  expect(others).toEqual([]);
});

test('a paper whose addition seemed to fail, and that was removed since, is truly added again', async ({
  page,
  server,
}) => {
  const title = '考研俄语模拟卷';
  const learner = await openBank(page, server, []);
  await button(page, '添加题库').click();
  const add = button(page, `添加题库“${title}”`);
  await loseNextAnswer(page, '/exam-papers/active');
  await add.click();
  await expect(page.getByText('无法连接试卷服务，请检查网络后重试。').first()).toBeVisible();
  await button(page, `查看题库“${title}”`).click();
  await button(page, '移出题库').click();
  await button(page, '加入题库').waitFor();
  await button(page, '返回').click();

  await add.click();
  await expect(page.getByRole('dialog', { name: '添加成功' })).toBeVisible();
  expect(server.world.exams.selected.list(learner)).toHaveLength(1);
});

test('ten units are practised at once, where the learner stopped; eleven are divided into lessons', async ({
  page,
  server,
}) => {
  await openBank(page, server, [WEEKEND]);
  await page.getByRole('button', { name: '开始做题' }).click();
  for (const visit of ['first', 'second']) {
    await page.getByRole('radio', { name: '阅读，10 题' }).click();
    await page.getByRole('button', { name: '进入阅读' }).click();
    await expect(page, visit).toHaveURL(/question-practice\?sessionId=.*category=reading/);
    await page.goBack();
  }
  const lesson = { category: 'reading', practiceCategoryKey: 'reading:default', perLessonCount: '20' };
  expect(listCalls(server, 'GET', `/${WEEKEND}/lessons`)[0]?.query).toEqual({
    ...lesson,
    page: '1',
    pageSize: '1',
  });
  expect(listCalls(server, 'POST', '/sessions')).toHaveLength(1);

  // The paper has given this part a name of its own.
  await page.getByRole('radio', { name: '词汇，11 题' }).click();
  await page.getByRole('button', { name: '进入词汇' }).click();
  await expect(page.getByRole('heading', { name: '词汇 · 选择分组' })).toBeVisible();
  await expect(page.getByText('已完成 0 题 / 共 11 题')).toBeVisible();
});

test('lessons have the size that the learner chose, or the one that the server allows', async ({
  page,
  server,
}) => {
  await openBank(page, server, [THOUSAND]);
  await openLessons(page);
  await pickSize(page, '50');
  await expect(page.getByText('第 1–50 题')).toBeVisible();
  await page.reload();
  await expect(page.getByText('每组最多 50 题 · 已完成 0/1005')).toBeVisible();

  server.world.exams.largestLessonSize = 30;
  await pickSize(page, '100');
  await expect(page.getByText('第 1–30 题')).toBeVisible();
  const sizes = listCalls(server, 'GET', `/${THOUSAND}/lessons`).map(({ query }) => query.perLessonCount);
  expect(sizes.slice(-2)).toEqual(['100', '30']);
});

test('the lesson entered last is found again, and its answers can be cleared', async ({ page, server }) => {
  const learner = await openBank(page, server, [THOUSAND]);
  const { groups } = server.world.exams.findPaper(THOUSAND).categories[0]!;
  await server.world.exams.answer(learner, groups.slice(900, 907));
  await openLessons(page);
  const lesson = page.getByRole('button', { name: /^第 901–920 题/ });
  await page.mouse.move(195, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 900);
    await expect(lesson).toBeInViewport({ timeout: 200 });
  }).toPass();
  await lesson.click();
  await expect(page).toHaveURL(/question-practice\?/);

  await openLessons(page);
  await page.getByRole('button', { name: '回到上次进入的组' }).click();
  await expect(lesson).toBeInViewport();

  await page.getByRole('button', { name: '重置第 901–920 题做题进度' }).click();
  await page.getByRole('button', { name: '确认重置' }).click();
  await expect(page.getByText('做题记录已清空，可重新开始。')).toBeVisible();
  await expect(page.getByText('每组最多 20 题 · 已完成 0/1005')).toBeAttached();
  expect(listCalls(server, 'POST', '/practice-resets')).toMatchObject([
    { body: { kind: 'lesson', category: 'grammar', lessonIndex: 45, perLessonCount: 20 } },
  ]);
});

test('answers given since a reset that seemed to fail are cleared by the next one', async ({
  page,
  server,
}) => {
  const { exams } = server.world;
  const learner = await openBank(page, server, [THOUSAND]);
  const groups = exams.findPaper(THOUSAND).categories[0]!.groups.slice(0, 7);
  await exams.answer(learner, groups);
  await openLessons(page);
  await loseNextAnswer(page, '/exam-papers/practice-resets');
  await button(page, '重置第 1–20 题做题进度').click();
  await button(page, '确认重置').click();
  await expect(page.getByText('无法连接试卷服务，请检查网络后重试。').first()).toBeVisible();
  await button(page, '取消').click();

  await exams.answer(learner, groups);
  await button(page, '重置第 1–20 题做题进度').click();
  await button(page, '确认重置').click();
  await expect(page.getByText('做题记录已清空，可重新开始。')).toBeVisible();
  expect(exams.practice.countAnswered(learner, groups)).toBe(0);
});

test('while the server is away, a lesson under way still opens, and a reset fails at once', async ({
  page,
  server,
}) => {
  const { exams } = server.world;
  await page.clock.install();
  const learner = await openBank(page, server, [THOUSAND]);
  const [module] = exams.findPaper(THOUSAND).categories;
  exams.practice.startLesson(learner, { ...module!, groups: module!.groups.slice(0, 20) });
  await openLessons(page);
  server.force({ path: /./ }, { kind: 'drop' });
  const countProbes = () => server.requests.filter(({ path }) => path === '/health').length;
  for (let probe = 1; probe <= 3; probe += 1) {
    const probes = countProbes();
    await page.clock.fastForward(15_000);
    await expect.poll(countProbes).toBeGreaterThan(probes);
  }

  await button(page, '重置第 1–20 题做题进度').click();
  await button(page, '确认重置').click();
  await expect(page.getByText('无法连接试卷服务，请检查网络后重试。').first()).toBeVisible();
  await button(page, '取消').click();
  await button(page, /^第 1–20 题/).click();
  await expect(page).toHaveURL(/question-practice\?sessionId=/);
});
