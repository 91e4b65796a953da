import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { signInAsNewLearner, startAndAgree } from './steps';

const MARK_PATH = '/dictionary/study/progress/learned';

async function openFlashcards(page: Page, server: LearningServer) {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await page.goto('/vocab-flashcard?collectionId=starter&groupIndex=1&groupSize=3&groupStart=0');
  await page.getByRole('button', { name: '不再提示' }).click();
  return learner;
}

/** Waits until the card can be moved, then drags it. It begins to follow after some 12 pixels. */
async function dragCard(page: Page, pixels: number, isSlow = false) {
  await expect(page.getByRole('button', { name: '翻转闪卡' })).toBeEnabled();
  await page.mouse.move(195, 500);
  await page.mouse.down();
  await page.mouse.move(195 + pixels, 505, { steps: 10 });
  // The speed of the last movements counts.
  for (let step = 0; isSlow && step < 10; step += 1) {
    await page.mouse.move(195 + pixels, 505 + (step % 2));
    await page.waitForTimeout(20);
  }
  await page.mouse.up();
}

const expectPlace = (page: Page, place: string) =>
  expect(page.getByLabel(`学习进度 ${place}`, { exact: true })).toBeVisible();

const readMarks = ({ requests }: LearningServer) => requests.filter(({ path }) => path === MARK_PATH);

test('a deck is swiped through: each word is learned once, and the place is kept until the end', async ({
  page,
  server,
}) => {
  await openFlashcards(page, server);
  await expectPlace(page, '1/3');

  // Too little and too slow: the card comes back, and isn't turned by the click in which a mouse's drag ends.
  await dragCard(page, 90, true);
  await expectPlace(page, '1/3');
  await page.getByRole('button', { name: '翻转闪卡' }).click();
  await expect(page.getByRole('button', { name: '点击空白处翻回正面' })).toBeEnabled();
  await dragCard(page, 180);
  await expectPlace(page, '2/3');
  await expect(page.getByRole('button', { name: '点击空白处翻回正面' })).toBeHidden();

  await page.reload();
  await expectPlace(page, '2/3');
  await dragCard(page, -180);
  await expectPlace(page, '1/3');
  await dragCard(page, 180);
  await expectPlace(page, '2/3');
  await dragCard(page, 180);
  await expectPlace(page, '3/3');
  await dragCard(page, 180);

  await expect(page.getByRole('heading', { name: '当前课已完成' })).toBeVisible();
  await page.getByRole('button', { name: '留在本课' }).click();
  await expect(page.getByText('本轮完成')).toBeVisible();
  const places = await page.evaluate(() =>
    Object.keys(localStorage).filter((key) => key.startsWith('brisvanel:flashcard-progress')),
  );
  expect(places).toEqual([]);
  expect(readMarks(server).map(({ body }) => (body as { idempotencyKey: string }).idempotencyKey)).toEqual(
    server.world.wordbooks
      .findBook('starter')
      .items.slice(0, 3)
      .map(({ id }) => `flashcard-viewed:wordCollection:starter:${id}`),
  );
});

test('a card that is silenced while its word loads stays silent', async ({ page, server }) => {
  // Nothing ever arrives.
  await page.addInitScript(() => {
    Object.defineProperty(HTMLMediaElement.prototype, 'readyState', { get: () => 0 });
  });
  await openFlashcards(page, server);
  await page.getByRole('button', { name: '暂停', exact: true }).click();
  await expect(page.getByRole('button', { name: '播放', exact: true })).toBeVisible();
  await page.getByRole('button', { name: '播放', exact: true }).click();
  await expect(page.getByRole('button', { name: '暂停', exact: true })).toBeVisible();
});

test('a word that could not be reported holds its card until it is', async ({ page, server }) => {
  server.force({ path: MARK_PATH }, { kind: 'answer', status: 500, body: { message: '服务器正忙。' } }, 1);
  await openFlashcards(page, server);

  await expect(page.getByText('服务器正忙。')).toBeVisible();
  await expect(page.getByRole('button', { name: '翻转闪卡' })).toBeDisabled();
  await page.mouse.move(195, 500);
  await page.mouse.down();
  await page.mouse.move(375, 505, { steps: 10 });
  await page.mouse.up();
  await expectPlace(page, '1/3');

  await page.getByRole('button', { name: '重试记录' }).click();
  await dragCard(page, 180);
  await expectPlace(page, '2/3');
  const [first, second] = readMarks(server);
  expect(second?.body).toEqual(first?.body);
});

test('a small phone shows every button without scrolling, also below a message', async ({ page, server }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  const body = { message: `服务器正忙。${'请稍后再试。'.repeat(12)}` };
  server.force({ path: MARK_PATH }, { kind: 'answer', status: 500, body }, 1);
  await openFlashcards(page, server);
  const message = page.getByText(/服务器正忙。/);
  const wayOn = page.getByRole('button', { name: '右滑下一张' });

  await expect(message).toBeVisible();
  await expect(wayOn).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: '重试记录' }).click();
  await expect(message).toBeHidden();
  await expect(wayOn).toBeInViewport({ ratio: 1 });
});

test('a deck is gone through with the keyboard alone', async ({ page, server }) => {
  await openFlashcards(page, server);
  const next = page.getByRole('button', { name: '右滑下一张' });
  await next.focus();
  for (const [learned, place] of ['2/3', '3/3'].entries()) {
    // An open card takes no press while its word is on its way to the server.
    await expect.poll(() => readMarks(server)).toHaveLength(learned + 1);
    await expect(page.getByRole('button', { name: '翻转闪卡' })).toBeEnabled();
    await page.keyboard.press('Enter');
    await expectPlace(page, place);
    await expect(next).toBeFocused();
  }
  await page.keyboard.press('Shift+Tab');
  await expect.poll(() => readMarks(server)).toHaveLength(3);
  await expect(page.getByRole('button', { name: '翻转闪卡' })).toBeEnabled();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: '点击空白处翻回正面' })).toBeEnabled();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: '当前课已完成' })).toBeVisible();
});

test('a word that was refused is saved though the learner has gone to another', async ({ page, server }) => {
  server.force({ path: MARK_PATH }, { kind: 'answer', status: 500, body: { message: '服务器正忙。' } }, 1);
  const learner = await openFlashcards(page, server);
  await expect(page.getByText('服务器正忙。')).toBeVisible();
  await page.getByRole('button', { name: '查看本课单词' }).click();
  await page.getByRole('button', { name: /^切换到第 3 个单词/ }).click();
  await expectPlace(page, '3/3');
  await expect.poll(() => server.world.wordbooks.learnedOf(learner).size).toBe(2);
});

test('a word that the server never takes holds no other card', async ({ page, server }) => {
  const [refused] = server.world.wordbooks.findBook('starter').items;
  await page.route(`**${MARK_PATH}`, (route) =>
    route.request().postData()?.includes(refused!.id)
      ? route.fulfill({ status: 404, headers: { 'Access-Control-Allow-Origin': '*' }, json: {} })
      : route.continue(),
  );
  await openFlashcards(page, server);
  await expect(page.getByText(/^1 个单词尚未保存。/)).toBeVisible();
  await page.getByRole('button', { name: '查看本课单词' }).click();
  const second = page.getByLabel(/^切换到第 2 个单词/);
  await second.click();
  await expect(second).toHaveCount(0); // The list lies over the card until it has sunk.
  await dragCard(page, 180);
  await expectPlace(page, '3/3');
  await dragCard(page, 180);
  await expect(page.getByText('本轮完成')).toBeVisible();
  await expect(page.getByText(/^1 个单词尚未保存。/)).toBeVisible();
});

test('a card without its sound leaves the way to others open, and its word unlearned', async ({
  page,
  server,
}) => {
  server.force({ path: /^\/speech-storage\// }, { kind: 'answer', status: 404 }, 4);
  await openFlashcards(page, server);
  await expect(page.getByText('音频资源加载失败')).toBeVisible();

  await page.getByRole('button', { name: '查看本课单词' }).click();
  await page.getByRole('button', { name: /^切换到第 3 个单词/ }).click();

  await expectPlace(page, '3/3');
  await expect(page.getByRole('button', { name: '翻转闪卡' })).toBeEnabled();
  const { id } = server.world.wordbooks.findBook('starter').items[2]!;
  const readLearned = () =>
    readMarks(server).map(({ body }) => (body as { collectionItemId: string }).collectionItemId);
  await expect.poll(readLearned).toEqual([id]);
});
