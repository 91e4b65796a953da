import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { button, leaveAndReturn, readAloud, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const EPISODE = '/podcast-detail?id=wrong-number';
const SOUND = '/podcasts/media/wrong-number.mp3';

const countCalls = ({ requests }: LearningServer, path: string) =>
  requests.filter((request) => request.path === path).length;

/** Each line lasts two seconds, three seconds of silence follow. */
function speakEveryFiveSeconds({ world }: LearningServer, msPerUnit = 1): void {
  const at = (timeMs: number) => timeMs / msPerUnit;
  world.podcasts.changeCues('wrong-number', (cue) => ({
    ...cue,
    startMs: at(cue.index * 5000),
    endMs: at(cue.index * 5000 + 2000),
  }));
}

const place = (page: Page) => page.getByRole('slider', { name: '播放进度' });
const readSeconds = async (page: Page) => {
  const [minutes = 0, seconds = 0] = ((await place(page).getAttribute('aria-valuetext')) ?? '')
    .split(' ')[0]!
    .split(':')
    .map(Number);
  return minutes * 60 + seconds;
};

/** Starts the episode and pauses it in that line, however long the page took. */
async function pauseInLine(page: Page, line: number): Promise<void> {
  await button(page, '播放').click();
  await button(page, '暂停').click();
  const reached = Math.floor((await readSeconds(page)) / 5) + 1;
  for (let next = reached; next < line; next += 1) await button(page, '前进 5 秒').click();
  await expect(page.getByText(`段落 ${line}`, { exact: true })).toBeVisible();
}

test('the subtitles follow the voice, though they come in seconds, until they are scrolled', async ({
  page,
  server,
}) => {
  speakEveryFiveSeconds(server, 1000);
  await startAndAgree(page, EPISODE);
  await pauseInLine(page, 3);
  await button(page, '播放').click();
  await expect(page.getByText('段落 4', { exact: true })).toBeVisible();

  const back = button(page, '回到当前字幕');
  await page.mouse.move(195, 400);
  await page.mouse.wheel(0, 3000);
  await back.click();
  await expect(back).toBeHidden();
  await page.mouse.wheel(0, 3000);
  await expect(back).toBeVisible();
  await button(page, '前进 5 秒').click();
  await expect(back).toBeHidden();
});

test('an episode goes on from the history where it stopped, and from the list at its beginning', async ({
  page,
  server,
}) => {
  await startAndAgree(page, '/podcasts');
  const episode = page.getByRole('button').filter({ hasText: 'Вы не туда попали' });
  await episode.click();
  await button(page, '播放').click();
  for (let step = 0; step < 2; step += 1) await button(page, '前进 5 秒').click();
  await expect.poll(() => readSeconds(page)).toBeGreaterThan(10);
  await page.goBack();
  await page.getByRole('button', { name: '打开播客历史' }).click();
  const stored = ((await page.getByText(/^播放至 /).textContent()) ?? '').slice('播放至 '.length);

  await page.route('**/*.mp3', (route) => route.continue()); // Else the browser would have kept the sound.
  const heardBefore = countCalls(server, SOUND);
  const letSoundCome = server.force({ path: SOUND }, { kind: 'answer', status: 404 });
  await episode.click();
  await expect(page.getByText(stored, { exact: true })).toBeVisible();
  const before = await readSeconds(page);
  expect(before).toBeGreaterThanOrEqual(5);
  await button(page, '播放').click();
  // Once more by itself, for a fresh address.
  await expect.poll(() => countCalls(server, SOUND)).toBe(heardBefore + 2);
  await expect(button(page, '重试')).toBeVisible();
  letSoundCome();
  await button(page, '重试').click();
  await expect.poll(() => readSeconds(page)).toBeGreaterThan(before);

  await restartAt(page, '/podcasts');
  await episode.click();
  await expect(button(page, '播放')).toBeVisible();
  await expect(page.getByText('0:00', { exact: true })).toBeVisible();
});

test('an episode that was heard to its end begins anew', async ({ page }) => {
  await startAndAgree(page, EPISODE);
  await button(page, '播放').click();
  await button(page, '暂停').waitFor();
  const { width, height } = (await place(page).boundingBox())!;
  await place(page).click({ position: { x: width * 0.99, y: height / 2 } });
  await expect(button(page, '播放')).toBeVisible();
  await expect.poll(() => readSeconds(page)).toBeGreaterThan(5);
  await restartAt(page, EPISODE);
  await expect(button(page, '播放')).toBeVisible();
  await expect(page.getByText('0:00', { exact: true })).toBeVisible();
});

test('an episode can be moved on again before the place that it was moved to has arrived', async ({
  page,
}) => {
  await startAndAgree(page, EPISODE);
  await button(page, '播放').click();
  await button(page, '暂停').waitFor();
  // What a browser says of such a place.
  const known = await page.evaluateHandle(() => {
    const readyState = Object.getOwnPropertyDescriptor(HTMLMediaElement.prototype, 'readyState')!;
    const get = () => HTMLMediaElement.HAVE_METADATA;
    Object.defineProperty(HTMLMediaElement.prototype, 'readyState', { ...readyState, get });
    return readyState;
  });
  await expect(button(page, '正在加载')).toBeVisible();
  for (let step = 0; step < 2; step += 1) await button(page, '前进 5 秒').click();
  const reached = await readSeconds(page);
  expect(reached).toBeGreaterThanOrEqual(10);
  await known.evaluate((readyState) =>
    Object.defineProperty(HTMLMediaElement.prototype, 'readyState', readyState),
  );
  await expect.poll(() => readSeconds(page)).toBeGreaterThan(reached + 1);
});

test('what was still loading when the learner left stays silent until the next press', async ({
  page,
  server,
}) => {
  const letSoundCome = server.hold({ path: SOUND });
  await startAndAgree(page, EPISODE);
  await button(page, '播放').click();
  await expect(button(page, '正在加载')).toBeVisible();
  await leaveAndReturn(page);
  await expect(button(page, '播放')).toBeVisible();
  letSoundCome();
  await button(page, '播放').click();
  await expect(button(page, '暂停')).toBeVisible();
});

test('an episode goes on by itself once the server answers again', async ({ page, server }) => {
  await page.clock.install();
  await startAndAgree(page, EPISODE);
  await button(page, '播放').waitFor();
  const letAnswer = server.force({ path: /./ }, { kind: 'drop' });
  await button(page, '播放').click();
  await expect(button(page, '重试')).toBeVisible();
  await page.clock.fastForward(15_000);
  await expect(button(page, '重试')).toBeVisible();
  letAnswer();
  await expect(async () => {
    await page.clock.fastForward(3_000);
    await expect(button(page, '暂停')).toBeVisible({ timeout: 1_000 });
  }).toPass();
});

test('study words light up with their line; looking one up holds the episode for that time', async ({
  page,
  server,
}) => {
  speakEveryFiveSeconds(server);
  await startAndAgree(page, EPISODE);
  await pauseInLine(page, 4);
  await button(page, '词汇').click();
  const word = page.getByRole('button', { name: 'течёт' });
  await expect(word).toHaveCSS('border-color', 'rgb(0, 117, 74)');
  await expect(page.getByRole('button', { name: 'чайник' })).toHaveCSS('border-color', 'rgb(222, 216, 207)');

  await button(page, '播放').click();
  await word.click();
  await expect(page.locator('[aria-label="播放"]')).toBeAttached();
  await button(page, '关闭').click();
  await expect(button(page, '暂停')).toBeVisible();
});

test('a line is heard alone, and read aloud under its number', async ({ page, server }) => {
  speakEveryFiveSeconds(server);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, EPISODE);
  await pauseInLine(page, 8);
  await button(page, '打开跟读评价').click();

  await button(page, '播放原文').click();
  await expect(button(page, '暂停原文')).toBeVisible();
  await expect(button(page, '播放原文')).toBeVisible();
  await expect(page.getByText(/^0:3[5-9]$/)).toBeAttached();

  // Without the sheet it is the episode that is paused and goes on.
  await button(page, '播放原文').click();
  await button(page, '关闭').click();
  await button(page, '暂停').click();
  await button(page, '播放').click();
  await expect.poll(() => readSeconds(page)).toBeGreaterThan(37);
  await button(page, '暂停').click();
  await button(page, '打开跟读评价').click();

  await readAloud(page, 1);
  const findToken = () =>
    server.requests.find(({ path }) => path.endsWith('/follow-reading/upload-token'))?.body;
  await expect.poll(findToken).toMatchObject({ cueIndex: 7 });
  expect(findToken()).not.toHaveProperty('segmentIndex');
});
