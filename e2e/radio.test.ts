import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { buildSilence } from './silence';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

declare global {
  /** How many pieces of sound the page has begun. */
  var begunSounds: number;
  /** How many reasons keep the screen from locking itself. */
  var wakeLocks: number;
}

const MARK_PATH = '/dictionary/study/progress/learned';

const readMarks = ({ requests }: LearningServer) =>
  requests.filter(({ path }) => path === MARK_PATH).map(({ body }) => body);

const readBegunSounds = (page: Page) => page.evaluate(() => globalThis.begunSounds);

/** A lesson of the wordbook for beginners. Whatever is spoken lasts as long as the test likes. */
async function openRadio(
  page: Page,
  server: LearningServer,
  { groupSize, soundMs, learned = [] }: { groupSize: number; soundMs: number; learned?: number[] },
) {
  await page.addInitScript(() => {
    globalThis.begunSounds = 0;
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      globalThis.begunSounds += 1;
      return play.call(this);
    };
    globalThis.wakeLocks = 0;
    const request = async () => {
      globalThis.wakeLocks += 1;
      return { release: () => (globalThis.wakeLocks -= 1) };
    };
    Object.defineProperty(navigator, 'wakeLock', { value: { request } });
  });
  await page.route(/\/speech-storage\//, (route) =>
    route.fulfill({ body: buildSilence(soundMs), headers: { 'access-control-allow-origin': '*' } }),
  );
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { items } = server.world.wordbooks.findBook('starter');
  for (const place of learned) server.world.wordbooks.learn(learner, items[place]!.id);
  await restartAt(page, `/vocab-radio?collectionId=starter&groupIndex=1&groupSize=${groupSize}&groupStart=0`);
  return { learner, items };
}

const play = (page: Page) => page.getByRole('button', { name: '播放', exact: true });
const changeSettings = async (page: Page, ...options: string[]) => {
  await page.getByRole('button', { name: '播放设置' }).click();
  for (const option of options) await page.getByRole('button', { name: option, exact: true }).click();
  await page.getByRole('button', { name: '关闭' }).click();
};

test('a word is silent until it is played, as often as the learner likes, and learned once', async ({
  page,
  server,
}) => {
  const {
    items: [first],
  } = await openRadio(page, server, { groupSize: 1, soundMs: 50 });
  await expect(play(page)).toBeEnabled();
  await changeSettings(page, '3 次');
  expect(await readBegunSounds(page)).toBe(0);

  await play(page).click();
  await expect(page.getByRole('dialog', { name: '当前课已完成' })).toBeVisible();
  // The word, its meaning, its example and that one's translation, three times.
  expect(await readBegunSounds(page)).toBe(12);
  expect(readMarks(server)).toMatchObject([
    { collectionItemId: first!.id, idempotencyKey: `radio-learned:${first!.stableKey}` },
  ]);
});

test('what is heard while the server is away is saved once it is back', async ({ page, server }) => {
  await page.clock.install();
  const isBack = server.force({ path: MARK_PATH }, { kind: 'drop' });
  const { learner } = await openRadio(page, server, { groupSize: 5, soundMs: 50 });
  const offer = page.getByRole('dialog', { name: '当前课已完成' });
  await play(page).click();
  const isWell = server.force({ path: /^\/(health|app-version)/ }, { kind: 'answer', status: 500 });
  await page.clock.fastForward(15_000);
  await expect(page.getByText('本范围已完成，可从当前词开始回听。')).toBeVisible();
  await page.clock.fastForward(3_000);
  await expect(page.getByText('暂时连不上服务器，恢复连接后会自动继续。')).toBeVisible();
  await expect(offer).toBeHidden();

  isBack();
  isWell();
  await page.clock.fastForward(15_000);
  await expect(offer).toBeVisible();
  expect(server.world.wordbooks.learnedOf(learner).size).toBe(5);
});

test('a word in a loop is never learned, and one that was paused begins anew', async ({ page, server }) => {
  await openRadio(page, server, { groupSize: 2, soundMs: 800 });
  await page.getByRole('button', { name: '当前顺序列表，点按循环当前词' }).click();
  await play(page).click();
  await expect.poll(() => readBegunSounds(page)).toBeGreaterThan(4); // A word has four.
  expect(readMarks(server)).toEqual([]);

  await page.getByRole('button', { name: '当前循环当前词，点按切换顺序列表' }).click();
  await page.getByRole('button', { name: '上一词' }).click();
  const before = await readBegunSounds(page);
  await page.waitForFunction((second) => globalThis.begunSounds >= second, before + 2);
  await page.getByRole('button', { name: '暂停' }).click();
  await play(page).click();
  await expect(page.getByText('2/2')).toBeVisible();
  expect(await readBegunSounds(page)).toBeGreaterThanOrEqual(before + 2 + 4);
});

test('the next lesson begins at its first word to learn, and speed is kept for each wordbook', async ({
  page,
  server,
}) => {
  const { items } = await openRadio(page, server, { groupSize: 2, soundMs: 50, learned: [0, 2] });
  await expect(page.getByText('2/2')).toBeVisible();
  await changeSettings(page, '1.5x');
  await page.getByRole('button', { name: '下一词' }).click();
  await page.getByRole('button', { name: '进入下一课' }).click();
  await expect(page).toHaveURL(/groupIndex=2&groupSize=2&groupStart=2/);
  await expect(page.getByRole('button', { name: `查看 ${items[3]!.stress} 详情` })).toBeVisible();
  await expect(page.getByText('本范围已完成，可从当前词开始回听。')).toBeHidden();

  const rate = page.getByRole('button', { name: '1.5x' });
  await page.reload();
  await page.getByRole('button', { name: '播放设置' }).click();
  await expect(rate).toHaveAttribute('aria-pressed', 'true');
  await restartAt(page, '/vocab-radio?collectionId=family&groupIndex=1&groupSize=2&groupStart=0');
  await page.getByRole('button', { name: '播放设置' }).click();
  await expect(rate).toHaveAttribute('aria-pressed', 'false');
});

test('a loop over a word without any sound says so, and leaves the page alive', async ({ page, server }) => {
  await page.route(/\/study\/books\/group\?/, async (route) => {
    const response = await route.fetch();
    const lesson = await response.json();
    for (const word of lesson.words) word.wordbookTtsFallbackEnabled = false;
    await route.fulfill({ response, json: lesson });
  });
  await openRadio(page, server, { groupSize: 3, soundMs: 50 });
  await page.getByRole('button', { name: '当前顺序列表，点按循环当前词' }).click();
  await play(page).click();
  await expect(page.getByText('当前词条没有可播放内容。')).toBeVisible();
  await expect.poll(() => page.evaluate(() => globalThis.wakeLocks)).toBe(0);

  await page.getByRole('button', { name: '当前循环当前词，点按切换顺序列表' }).click();
  await play(page).click();
  await expect(page.getByText('本范围已完成，可从当前词开始回听。')).toBeVisible();
});
