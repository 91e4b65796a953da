import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { loseNextAnswer, openProfile, signInAsNewLearner, startAndAgree } from './steps';

const openWord = (page: Page, word: string) => page.goto(`/dictionary-detail?q=${word}`);
const openTab = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const speakButton = (page: Page) => page.getByRole('button', { name: '播放发音' });
const countRequests = ({ requests }: LearningServer, path: RegExp) =>
  requests.filter((request) => path.test(request.path)).length;

async function openWordAsLearner(page: Page, server: LearningServer, word: string) {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await openWord(page, word);
}

test('an inflected form leads to its word, with all forms under Chinese labels', async ({ page }) => {
  await startAndAgree(page, '/dictionary-detail?q=домом');
  await expect(page.getByText('「домом」的原形是「дом」')).toBeVisible();
  await expect(page.getByText('（五格变格：домом）')).toBeVisible();

  await openTab(page, '变格变位');
  await expect(page.getByRole('row')).toHaveText([
    '单数复数',
    '一格домдома',
    '二格домадомов',
    '三格домудомам',
    '四格домдома',
    '五格домомдомами',
    '六格домедомах',
    '第二前置格дому',
  ]);
});

test('a guest who wants to hear a word is asked to sign in', async ({ page, server }) => {
  await startAndAgree(page, '/dictionary-detail?q=книга');
  await speakButton(page).click();
  await expect(page.getByRole('alertdialog')).toContainText('登录后才能使用语音播放。');
  await page.getByRole('button', { name: '取消' }).click();
  await expect(speakButton(page)).toBeEnabled();
  expect(countRequests(server, /^\/tts/)).toBe(0);
});

test('speech that the server is still making sounds when it is ready', async ({ page, server }) => {
  server.world.speech.prefetchEnabled = false;
  server.world.speech.script('книга', ['pending', 'pending']);
  await openWordAsLearner(page, server, 'книга');
  await expect(speakButton(page)).toBeEnabled();
  expect(countRequests(server, /^\/tts\/assets\/resolve/)).toBe(0);

  await speakButton(page).click();
  await expect(page.getByRole('button', { name: '加载中' })).toBeDisabled();
  await expect(speakButton(page)).toHaveAttribute('aria-pressed', 'true');
  await expect(speakButton(page)).toHaveAttribute('aria-pressed', 'false');
  expect(countRequests(server, /^\/tts\/assets\/status-batch/)).toBe(2);
});

test('an expired address is renewed once; after a failure the next press tries again', async ({
  page,
  server,
}) => {
  server.world.speech.prefetchEnabled = false;
  server.world.speech.script('книга', ['expired', 'expired', 'expired']);
  await openWordAsLearner(page, server, 'книга');

  await speakButton(page).click();
  await expect(page.getByRole('alert')).toHaveText('语音播放失败，请稍后重试。');
  await speakButton(page).click();
  await expect(speakButton(page)).toHaveAttribute('aria-pressed', 'true');
});

test('another press silences what is being said', async ({ page, server }) => {
  await openWordAsLearner(page, server, 'труд');
  await openTab(page, '相关词汇');
  const proverb = page.getByRole('button', { name: '播放短语 без труда не вытащишь' });
  const phrase = page.getByRole('button', { name: '播放短语 с трудом' });

  await proverb.click();
  await expect(proverb).toHaveAttribute('aria-pressed', 'true');
  await phrase.click();
  await expect(proverb).toHaveAttribute('aria-pressed', 'false', { timeout: 500 });
  await expect(proverb).toBeEnabled();
  await expect(phrase).toHaveAttribute('aria-pressed', 'true');
});

test('a word and its phrases are fetched beforehand, six at a time', async ({ page, server }) => {
  await openWordAsLearner(page, server, 'время');
  const fetchedAtOnce = () =>
    server.requests
      .filter(({ path }) => path === '/tts/assets/resolve-batch')
      .map(({ body }) => (body as { items: object[] }).items.length);
  await expect.poll(fetchedAtOnce).toEqual([6, 6, 1]);
});

test('a word that could not be saved is marked so, and the next press is the same attempt', async ({
  page,
  server,
}) => {
  const path = '/dictionary/vocab/entries';
  server.force(
    { method: 'POST', path },
    { kind: 'answer', status: 500, body: { message: '生词本在维修。' } },
    1,
  );
  await openWordAsLearner(page, server, 'книга');

  await page.getByRole('button', { name: '加入生词本' }).click();
  await expect(page.getByRole('alert')).toHaveText('生词本在维修。');
  await page.getByRole('button', { name: '加入生词本' }).click();
  await expect(page.getByRole('button', { name: '已加入' })).toBeEnabled();

  const saved = server.requests.filter((request) => request.method === 'POST' && request.path === path);
  const keys = saved.map(({ body }) => (body as { idempotencyKey: string }).idempotencyKey);
  expect(keys).toEqual([keys[0], keys[0]]);
});

test('a press right after the start waits until the learner is recognised', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const recognise = server.hold({ path: '/auth/me' });
  await openWord(page, 'книга');
  await page.getByRole('button', { name: '的词条问题' }).click();
  recognise();
  await expect(page.getByRole('dialog')).toContainText('книга · 名词');
});

test('a speak button shows at once that it was pressed, and doesn’t speak over the next page', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const { businessUserId } = await signInAsNewLearner(page, server);
  const recognise = server.hold({ path: '/auth/me' });
  await openWord(page, 'книга');
  await page.getByRole('button', { name: '播放发音' }).first().click();
  await expect(page.getByRole('button', { name: '加载中' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await openProfile(page);
  recognise();
  await expect(page.getByText(`居民编号 ${businessUserId}`)).toBeVisible();
  expect(countRequests(server, /tts\/assets\/resolve/)).toBe(0);
});

test('the AI explanation is shown once it is written', async ({ page, server }) => {
  await openWordAsLearner(page, server, 'лестница');
  await openTab(page, '更多解释');
  await expect(page.getByText('加载完成后会自动展示。')).toBeVisible();
  await expect(page.getByText('词义解析')).toBeVisible({ timeout: 15_000 });
  expect(countRequests(server, /ai-explanation/)).toBe(3);
});

test('an error report names what is wrong, in the order pressed, and can be corrected after a failure', async ({
  page,
  server,
}) => {
  await openWordAsLearner(page, server, 'книга');
  await page.getByRole('button', { name: '的词条问题' }).click();
  const sheet = page.getByRole('dialog');
  await expect(sheet).toContainText('книга · 名词');
  await sheet.getByRole('button', { name: '提交纠错' }).click();
  await expect(sheet.getByRole('alert')).toHaveText('请至少选择一种错误类型。');

  await sheet.getByRole('button', { name: '重音标注错误' }).click();
  await sheet.getByRole('button', { name: '翻译错误' }).click();
  const detail = sheet.getByRole('textbox', { name: '详细说明' });
  await detail.fill('重音应在第二个音节。');
  await loseNextAnswer(page, '/content-corrections');
  await sheet.getByRole('button', { name: '提交纠错' }).click();
  await expect(sheet.getByRole('alert')).toHaveText('网络连接异常，请稍后重试。');

  await detail.fill(' 重音应在第一个音节。 ');
  await sheet.getByRole('button', { name: '提交纠错' }).click();
  await expect(page.getByText('已提交，后台会在纠错管理中处理。')).toBeVisible();
  await expect(sheet).toBeHidden();
  expect(server.world.dictionary.corrections).toMatchObject([
    { detail: '重音应在第二个音节。' },
    { entryMode: 'dictionaryDetail', errorTypes: ['stress', 'translation'], detail: '重音应在第一个音节。' },
  ]);
});

test('a stressed word of an example is looked up whole', async ({ page, server }) => {
  await startAndAgree(page, '/dictionary-detail?q=дом');
  await page.getByRole('button', { name: '操作单词 берегу́' }).click();
  await expect(page.getByRole('alertdialog').getByRole('button')).toHaveText(['复制', '查词', '取消']);
  await page.getByRole('button', { name: '查词' }).click();
  await expect(page.getByText('「берегу」的原形是「берег」')).toBeVisible();
  expect(server.requests.at(-1)?.path).toContain(encodeURIComponent('берегу'));
});
