import { expect, test, type Page } from './fixtures';
import { buildSilence } from './silence';
import { readAloud, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const recommendations = (page: Page) => page.getByRole('button', { name: /^选择 / });

test('a learner brings a sentence to the card, hears it, keeps it and reads it aloud', async ({
  page,
  server,
}) => {
  const [a, b, c, d] = server.world.dailySentences.listToday();
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '首页', exact: true }).click();
  await page.getByRole('button', { name: '每日跟读' }).click();
  await expect(recommendations(page)).toHaveCount(3);

  await recommendations(page).last().click();
  await expect(page.getByRole('heading', { name: d!.russianText })).toBeVisible();
  await expect(recommendations(page)).toContainText([b, c, a].map((sentence) => sentence!.russianText));
  const listPreviews = () => server.requests.filter(({ path }) => path.endsWith('/preview'));
  expect(listPreviews().map(({ path }) => path)).toEqual(
    [a, d].map((sentence) => `/daily-follow-reading/sentences/${sentence!.id}/preview`),
  );

  const rate = page.getByRole('button', { name: /^当前语速/ });
  for (const shown of ['1x', '1.25x', '1.5x', '2x', '0.5x']) {
    await expect(rate).toHaveText(shown);
    await rate.click();
  }
  await page.getByRole('button', { name: '播放俄语原音' }).click();
  await expect(page.getByRole('button', { name: '暂停俄语原音' })).toBeVisible();
  await page.getByRole('button', { name: '收藏当前语句' }).click();
  await expect(page.getByRole('button', { name: '取消收藏' })).toBeVisible();

  await page.getByRole('button', { name: '跟读', exact: true }).click();
  await expect(page.getByRole('button', { name: '播放原文' })).toBeEnabled();
  await readAloud(page, 0.6);
  await expect
    .poll(() => server.requests.find(({ path }) => path.endsWith('/follow-reading/assessments')))
    .toMatchObject({
      path: `/daily-follow-reading/sentences/${d!.id}/follow-reading/assessments`,
      body: { segmentIndex: 0, sourceHash: d!.sourceHash },
    });
});

test('while the speech of the day is being made, the page says so and can ask again', async ({
  page,
  server,
}) => {
  const { dailySentences } = server.world;
  dailySentences.isPreparing = true;
  await startAndAgree(page, '/daily-follow-reading');
  await expect(page.getByText('今日内容正在生成语音，请稍后再来。').first()).toBeVisible();
  dailySentences.isPreparing = false;
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.getByRole('heading', { name: dailySentences.listToday()[0]!.russianText })).toBeVisible();

  await page.getByRole('button', { name: '收藏当前语句' }).click();
  await expect(page).toHaveURL('/profile');
});

test('a refresh while a page is on its way leaves no gap in the earlier sentences', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const listPages = () =>
    server.requests.flatMap(({ path }) => /daily-follow-reading\/history\?page=(\d)/.exec(path)?.[1] ?? []);

  // The first two pages are answered at once.
  const path = '/daily-follow-reading/history';
  const letThirdPage = server.hold({ path }, 1);
  server.force({ path }, { kind: 'late', delayMs: 0 }, 2);
  await restartAt(page, '/daily-follow-reading-history');
  await page.mouse.move(195, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 900);
    expect(listPages()).toEqual(['1', '2', '3']);
  }).toPass();

  const toTop = page.getByRole('button', { name: '回到顶部' });
  await toTop.click();
  await expect(toTop).toHaveCount(0);
  // Once: a click that comes too late for its time limit has refreshed the list all the same.
  await page.getByRole('button', { name: '刷新' }).press('Enter');
  await expect.poll(listPages).toEqual(['1', '2', '3', '1', '2']);
  letThirdPage();

  await page.mouse.move(195, 500);
  const days = new Set<string>();
  await expect(async () => {
    for (const day of await page.getByText(/^\d{4}-\d\d-\d\d$/).allTextContents()) days.add(day);
    await page.mouse.wheel(0, 500);
    await expect(page.getByText('已显示全部语句')).toBeInViewport({ timeout: 100 });
  }).toPass();
  expect(days.size).toBe(45);
});

test('a sentence that is taken off the favourites loses its mark on the card, and the next one sounds on', async ({
  page,
  server,
}) => {
  const { dailySentences } = server.world;
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const [today] = dailySentences.listToday();
  const [earlier] = dailySentences.listEarlier();
  for (const { id } of [earlier!.sentence, today!]) dailySentences.saved.save(learner, id);

  // Long enough to be heard until the end of the test.
  await page.route('**/*.mp3*', (route) =>
    route.fulfill({ body: buildSilence(60_000), headers: { 'access-control-allow-origin': '*' } }),
  );
  await restartAt(page, '/daily-follow-reading');
  await expect(page.getByRole('button', { name: '取消收藏' })).toBeVisible();
  await page.getByRole('button', { name: '打开每日跟读收藏' }).click();
  await expect(page.getByText(/^收藏于 \d{4}-\d\d-\d\d$/)).toHaveCount(2);
  await page.getByRole('button', { name: '播放', exact: true }).last().click();
  await expect(page.getByRole('button', { name: '暂停', exact: true })).toBeVisible();
  await page.getByRole('button', { name: '取消收藏' }).first().click();
  await expect(page.getByText(/^收藏于/)).toHaveCount(1);
  await expect(page.getByRole('button', { name: '暂停', exact: true })).toBeVisible();

  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByRole('button', { name: '收藏当前语句' })).toBeVisible();
});
