import type { Page } from '@playwright/test';
import type { Learner } from '../learning-server/learners';
import type { LearningServer } from '../learning-server/server';
import { expect, test } from './fixtures';
import { leaveAndReturn, loseNextAnswer, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const MARKS = { method: 'POST', path: '/dictionary/study/progress/learned' };
const countMarks = ({ requests }: LearningServer) =>
  requests.filter(({ path }) => path === MARKS.path).length;

/** The first words of the wordbook about the family, of which `learned` are learned. */
async function openLesson(page: Page, server: LearningServer, learned: number, size = 3): Promise<Learner> {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { items } = server.world.wordbooks.findBook('family');
  for (const { id } of items.slice(0, learned)) server.world.wordbooks.learn(learner, id);
  await restartAt(
    page,
    `/vocab-traditional?collectionId=family&groupIndex=1&groupSize=${size}&groupStart=0&sourceType=wordCollection`,
  );
  return learner;
}

const offer = (page: Page) => page.getByRole('dialog', { name: '当前课已完成' });

test('a meaning is shown at a press, which counts the word as learned once', async ({ page, server }) => {
  await openLesson(page, server, 1);
  await expect(page.getByText('1/3')).toBeVisible();
  const meanings = page.getByRole('button', { name: '点击查看词义' });
  await expect(meanings).toHaveCount(3);
  await meanings.nth(1).dblclick();
  await expect(page.getByText('2/3')).toBeVisible();
  expect(countMarks(server)).toBe(1);
});

test('the next lesson is offered once everything is saved, and follows this one', async ({
  page,
  server,
}) => {
  await openLesson(page, server, 2);
  const letAnswer = server.hold(MARKS, 1);
  await page.getByRole('button', { name: '点击查看词义' }).last().click();
  await expect(page.getByText('3/3')).toBeVisible();
  await expect(offer(page)).toBeHidden();
  letAnswer();
  await offer(page).getByRole('button', { name: '进入下一课' }).click();
  await expect(page).toHaveURL(/groupIndex=2&groupSize=3&groupStart=3/);
  await expect(page.getByText('0/3')).toBeVisible();
});

test('words looked at while another is being saved are learned too', async ({ page, server }) => {
  const learner = await openLesson(page, server, 0);
  const letAnswer = server.hold(MARKS, 1);
  const meanings = page.getByRole('button', { name: '点击查看词义' });
  for (const left of [2, 1, 0]) {
    await meanings.first().click();
    await expect(meanings).toHaveCount(left);
  }
  await expect(page.getByText('3/3')).toBeVisible();
  expect(countMarks(server)).toBe(1);
  letAnswer();
  await expect(offer(page)).toBeVisible();
  expect(server.world.wordbooks.learnedOf(learner).size).toBe(3);
  // The lesson knows what was learned: it isn't fetched again for each word.
  expect(server.requests.filter(({ path }) => path.includes('/books/group?'))).toHaveLength(1);
});

test('what could not be saved is saved at the next start', async ({ page, server }) => {
  const learner = await openLesson(page, server, 0);
  const isBack = server.force(MARKS, { kind: 'hang' });
  await page.getByRole('button', { name: '点击查看词义' }).first().click();
  await page.getByRole('button', { name: '点击查看词义' }).first().click();
  await expect(page.getByText('2/3')).toBeVisible();
  await expect.poll(() => countMarks(server)).toBe(1);
  isBack();
  await restartAt(page, '/about');
  await expect.poll(() => server.world.wordbooks.learnedOf(learner).size).toBe(2);
});

test('a word whose mark fails is unlearned again, and nothing is offered until it is saved', async ({
  page,
  server,
}) => {
  await openLesson(page, server, 2);
  const letPass = server.force(MARKS, {
    kind: 'answer',
    status: 500,
    body: { message: '进度暂时无法保存。' },
  });
  await page.getByRole('button', { name: '点击查看词义' }).last().click();
  await expect(page.getByText('进度暂时无法保存。').first()).toBeVisible();
  await expect(page.getByText('2/3')).toBeVisible();
  await expect(offer(page)).toBeHidden();
  letPass();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(offer(page)).toBeVisible();
});

test('a refusal is told once, not at every further word, and ends when the word is looked at again', async ({
  page,
  server,
}) => {
  const [refused] = server.world.wordbooks.findBook('family').items;
  let refusals = 0;
  await page.route(`**${MARKS.path}`, (route) => {
    if (!route.request().postData()?.includes(refused!.id)) return route.continue();
    refusals += 1;
    return route.fulfill({ status: 404, headers: { 'Access-Control-Allow-Origin': '*' }, json: {} });
  });
  const learner = await openLesson(page, server, 0);
  const meanings = page.getByRole('button', { name: '点击查看词义' });
  await meanings.first().click();
  await expect(page.getByText(/^1 个单词尚未保存。/)).toBeVisible();
  await meanings.first().click();
  await expect.poll(() => server.world.wordbooks.learnedOf(learner).size).toBe(1);
  expect(refusals).toBe(1);

  await page.unroute(`**${MARKS.path}`);
  await page.getByRole('button', { name: refused!.meaning, exact: true }).click();
  await expect.poll(() => server.world.wordbooks.learnedOf(learner).size).toBe(2);
  await expect(page.getByText(/^1 个单词尚未保存。/)).toBeHidden();
});

test('a list that could not be read anew comes back as the learner has left it', async ({ page, server }) => {
  await openLesson(page, server, 0, 20);
  const meanings = page.getByRole('button', { name: '点击查看词义' });
  await meanings.nth(5).click();
  const { meaning } = server.world.wordbooks.findBook('family').items[5]!;
  const shown = page.getByRole('button', { name: meaning, exact: true });
  await expect(shown).toBeInViewport();
  await expect(page.getByText('1/20').first()).toBeVisible();

  const letAnswer = server.force({ path: '/dictionary/study/books/group' }, { kind: 'answer', status: 500 });
  await leaveAndReturn(page);
  await expect(page.getByText('词书读取失败')).toBeVisible();
  await expect(shown).toBeHidden();
  letAnswer();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.getByText('词书读取失败')).toBeHidden();
  await expect(shown).toBeInViewport();
});

test('the offer waits until the word sheet is closed', async ({ page, server }) => {
  await openLesson(page, server, 2);
  await page
    .getByRole('button', { name: /词典详情$/ })
    .last()
    .click();
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByRole('button', { name: '加入生词本' })).toBeVisible();
  await expect.poll(() => countMarks(server)).toBe(1);
  await expect(offer(page)).toBeHidden();
  await sheet.getByRole('button', { name: '关闭' }).click();
  await expect(offer(page)).toBeVisible();
});

test('a mark waits for a server that is away, says so, and is sent when it is back', async ({
  page,
  server,
}) => {
  await page.clock.install();
  await openLesson(page, server, 0);
  await expect(page.getByText('0/3')).toBeVisible();
  const isWell = server.force({ path: /./ }, { kind: 'answer', status: 500 });
  const countProbes = () => server.requests.filter(({ path }) => path === '/health').length;
  const probes = countProbes();
  await page.clock.fastForward(15_000);
  await expect.poll(countProbes).toBeGreaterThan(probes);
  await page.getByRole('button', { name: '点击查看词义' }).first().click();
  await page.clock.fastForward(3_000);
  await expect(page.getByText('暂时连不上服务器，恢复连接后会自动继续。')).toBeVisible();
  expect(countMarks(server)).toBe(0);

  isWell();
  await page.clock.fastForward(15_000);
  await expect.poll(() => countMarks(server)).toBe(1);
  await expect(page.getByText(/暂时连不上服务器/)).toBeHidden();
});

test('a favourite fills its button everywhere, and goes from there too', async ({ page, server }) => {
  await openLesson(page, server, 0);
  await page.getByRole('button', { name: '加入生词本' }).first().click();
  await expect(page.getByRole('button', { name: '移出生词本' })).toBeEnabled();
  await restartAt(page, '/my-vocab');
  await page.getByRole('button', { name: '词书单词' }).click();
  await page.getByRole('button', { name: '移除词书单词' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '移除' }).click();
  await expect(page.getByText('还没有收藏词书单词')).toBeVisible();
});

test('a favourite is shown as the server has it, though its answer was lost', async ({ page, server }) => {
  await openLesson(page, server, 0);
  await loseNextAnswer(page, '/wordbook-favorites');
  await page.getByRole('button', { name: '加入生词本' }).first().click();
  await expect(page.getByText(/^无法连接/)).toBeVisible();
  await expect(page.getByRole('button', { name: '移出生词本' })).toBeEnabled();
});

test('a lesson can be read again while no sound can be had', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/vocab-study-groups?collectionId=family');
  const lesson = page.getByRole('button', { name: /^全家福/ });
  const word = page.getByText('роди́тели', { exact: true });
  await lesson.click();
  await expect(word).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  server.force({ path: /^\/tts\// }, { kind: 'answer', status: 500 });
  await lesson.click();
  await expect(word).toBeVisible();
});
