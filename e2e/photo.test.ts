import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const PICTURES = 'learning-server/photo/content/pictures';

async function openPage(page: Page, server: LearningServer, path: string) {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, path);
}

/** Up to the picture's confirmation. */
async function choosePicture(page: Page, name: string) {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '选择图片' }).click(),
  ]);
  await chooser.setFiles(`${PICTURES}/${name}.jpg`);
  await page.getByRole('button', { name: '完成裁切' }).click();
}

const listKeys = ({ requests }: LearningServer, path: string) =>
  requests.filter((request) => request.path === path).map(({ body }) => body as Record<string, string>);

test('a typed text becomes words that open the dictionary', async ({ page, server }) => {
  await openPage(page, server, '/photo-word-recognition');
  await page.getByRole('textbox', { name: '输入要识别的文本' }).fill('Привет,\nмо́ре 100% + ok');
  await page.getByRole('button', { name: '开始识别' }).click();
  await expect(page.getByText('100%', { exact: true })).toBeVisible();
  // An update of the site has taken the old files away.
  await page.route('**/*.js', (route) => route.abort());
  await page.getByRole('button', { name: 'мо́ре' }).click();
  await expect(page.getByRole('dialog').getByText('海').first()).toBeVisible();
  expect(server.requests.some(({ path }) => path.includes(`q=${encodeURIComponent('море')}`))).toBe(true);
});

test('each text begins on an empty page, and one way back leads out of all', async ({ page, server }) => {
  await openPage(page, server, '/');
  await page.getByRole('button', { name: '拍照识词' }).last().click();
  for (const word of ['море', 'лес']) {
    const text = page.getByRole('textbox', { name: '输入要识别的文本' });
    await expect(text).toHaveValue('');
    await text.fill(word);
    await page.getByRole('button', { name: '开始识别' }).click();
    await expect(page.getByRole('button', { name: word })).toBeVisible();
    await page.getByRole('button', { name: '继续识词' }).click();
  }
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page).toHaveURL('/');
});

test('a photographed page is read, kept once, and opened again from the history', async ({
  page,
  server,
}) => {
  await openPage(page, server, '/photo-word-recognition');
  await page.getByRole('button', { name: '拍照识词' }).click();
  await page.getByRole('button', { name: '关闭相机' }).click();

  await choosePicture(page, 'letter');
  const path = '/translation/image-recognize';
  const empty = { inputMode: 'image', recognizedText: ' ', sourceLanguage: 'ru' };
  server.force({ path }, { kind: 'answer', status: 200, body: empty }, 1);
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(page.getByText('未识别到文字，请重新拍摄清晰的文本区域。')).toBeVisible();
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(page.getByRole('button', { name: 'открытку' })).toBeVisible();
  await page.reload();

  const keys = listKeys(server, '/translation/image-upload-token').map(({ requestId }) => requestId);
  expect(keys).toEqual([expect.stringMatching(/^photo-ocr:\d+$/), expect.stringMatching(/^photo-ocr:\d+$/)]);
  expect(keys[0]).not.toBe(keys[1]);

  const row = page.getByRole('button', { name: /Здравствуй, дорогая Сяо Юй!/ });
  await page.getByRole('button', { name: '识别历史' }).click();
  await row.click();
  await expect(page.getByRole('button', { name: 'открытку' }).last()).toBeVisible();
  await restartAt(page, '/photo-ocr-history');
  await expect(row).toHaveCount(1);
  await page.getByRole('button', { name: '删除' }).click();
  await expect(page.getByText('暂无识别记录')).toBeVisible();
});

test('a picture that is long in coming holds nobody', async ({ page, server }) => {
  await openPage(page, server, '/photo-word-recognition');
  const text = page.getByRole('textbox', { name: '输入要识别的文本' });
  await text.fill('Привет');
  await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '选择图片' }).click(),
  ]);
  await page.getByRole('button', { name: '返回' }).last().click();
  await expect(text).toHaveValue('Привет');

  // It would replace whatever was photographed meanwhile.
  await page.getByRole('button', { name: '拍照识词' }).click();
  const shutter = page.getByRole('button', { name: '拍照识词' });
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '从相册选择图片' }).click(),
  ]);
  await expect(shutter).toBeHidden();
  await chooser.setFiles([]);
  await expect(shutter).toBeEnabled();

  // A phone takes its time over a picture too.
  await page.evaluate(() => {
    HTMLCanvasElement.prototype.toBlob = () => {};
  });
  await shutter.click();
  await expect(page.getByRole('button', { name: '从相册选择图片' })).toBeDisabled();
});

test('the camera alone reads a whole photo, and nothing where the server can read nothing', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.goto('/photo-ocr');
  await page.getByRole('button', { name: '拍照识字' }).click();
  await page.getByRole('button', { name: '使用照片' }).click();
  await expect(page.getByText('这里只能识别自带的示例图片，读不出这张图片上的文字。')).toBeVisible();

  server.world.translation.unknownPictureText = 'Спасибо';
  await page.getByRole('button', { name: '使用照片' }).click();
  await expect(page.getByRole('button', { name: 'Спасибо' })).toBeVisible();
});

test('a camera that another application holds is not taken for a forbidden one', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotReadableError'));
  });
  await page.goto('/photo-ocr');
  await expect(page.getByText('无法打开相机，请稍后重试。')).toBeVisible();
});

test('a typed question is solved; its result survives a reload and is not kept', async ({ page, server }) => {
  await openPage(page, server, '/photo-solver');
  const question = 'Выберите правильный вариант.\nЛетом мы поедем ____ Байкал.\nА) в  Б) на  В) у  Г) из';
  await page.getByRole('textbox', { name: '输入要解析的题目' }).fill(`${question}\n`);
  await page.getByRole('button', { name: '开始解析' }).click();
  await expect(page.getByRole('button', { name: '解析中' })).toBeDisabled();
  await expect(page.getByRole('heading', { name: '题目解析结果' })).toBeVisible();
  expect(listKeys(server, '/photo-question-solving/text')).toEqual([
    { text: question, idempotencyKey: expect.stringMatching(/^text-question:\d+$/) },
  ]);

  await page.reload();
  await expect(page.getByText('选 Б：Летом мы поедем на Байкал.').first()).toBeVisible();
  await restartAt(page, '/photo-solver-history');
  await expect(page.getByText('暂无拍照解题记录')).toBeVisible();
});

test('a question that is solved while its learner looks elsewhere waits for them', async ({
  page,
  server,
}) => {
  await openPage(page, server, '/photo-solver');
  await page.getByRole('textbox', { name: '输入要解析的题目' }).fill('Летом мы поедем ____ Байкал.');
  const letAnswer = server.hold({ path: '/photo-question-solving/text' });
  await page.getByRole('button', { name: '开始解析' }).click();
  await page.getByRole('button', { name: '解题历史' }).click();
  await expect(page.getByText('暂无拍照解题记录')).toBeVisible();
  const isSolved = page.waitForResponse(async (response) => (await response.text()).includes('"completed"'));
  letAnswer();
  await isSolved;
  await page.getByRole('button', { name: '返回' }).last().click();
  await expect(page.getByRole('heading', { name: '题目解析结果' })).toBeVisible();
});

test('a typed question is solved, once, though its page is closed', async ({ page, server }) => {
  await openPage(page, server, '/photo-solver');
  const question = page.getByRole('textbox', { name: '输入要解析的题目' });
  const leave = () => page.getByRole('button', { name: '返回' }).click();
  const enter = () => page.getByRole('button', { name: '拍照解题' }).click();
  await question.fill('Летом мы поедем ____ Байкал.');
  const letAnswer = server.hold({ path: '/photo-question-solving/text' });
  await page.getByRole('button', { name: '开始解析' }).click();
  await leave();
  await enter();
  await expect(question).toHaveValue('Летом мы поедем ____ Байкал.');
  await expect(page.getByRole('button', { name: '解析中' })).toBeDisabled();

  await leave();
  const isSolved = page.waitForResponse(async (response) => (await response.text()).includes('"completed"'));
  letAnswer();
  await isSolved;
  await enter();
  await expect(page.getByRole('heading', { name: '题目解析结果' })).toBeVisible();
  expect(listKeys(server, '/photo-question-solving/text')).toHaveLength(1);
});

test('a question whose answer was lost is sent as the same one, a refused one is not', async ({
  page,
  server,
}) => {
  await openPage(page, server, '/photo-solver');
  await page.getByRole('textbox', { name: '输入要解析的题目' }).fill('Летом мы поедем ____ Байкал.');
  const path = '/photo-question-solving/text';
  const solve = page.getByRole('button', { name: '开始解析' });
  server.force({ path }, { kind: 'answer', status: 429, body: { message: '请稍后再解。' } }, 1);
  await solve.click();
  await expect(page.getByText('请稍后再解。')).toBeVisible();
  server.force({ path }, { kind: 'answer', status: 200, body: { jobId: '1', status: 'completed' } }, 1);
  await solve.click();
  await expect(page.getByText('题目解析失败，请稍后重试。')).toBeVisible();
  const mend = server.force({ path }, { kind: 'drop' });
  await solve.click();
  await expect(page.getByText(/^无法连接拍照解题服务/)).toBeVisible();
  mend();
  await solve.click();
  await expect(page.getByRole('heading', { name: '题目解析结果' })).toBeVisible();
  const [refused, empty, ...others] = new Set(
    listKeys(server, path).map(({ idempotencyKey }) => idempotencyKey),
  );
  expect([refused, empty]).not.toContain(undefined);
  expect(others).toHaveLength(1);
});

test('a photographed question is kept with its picture, for its learner only', async ({ page, server }) => {
  await openPage(page, server, '/photo-solver');
  await choosePicture(page, 'exam-question');
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(page.getByRole('heading', { name: '拍照解题结果' })).toBeVisible();
  const [sent] = listKeys(server, '/photo-question-solving');
  expect(sent?.idempotencyKey).toMatch(/^photo-question:\d+$/);

  await restartAt(page, '/photo-solver-history');
  const picture = page.getByAltText('题目图片');
  await expect(picture).toBeVisible();
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);
  await page.getByRole('button', { name: /选 В/ }).click();
  await expect(page.getByRole('heading', { name: '拍照解题结果' })).toBeVisible();

  await restartAt(page, '/profile');
  await page.getByRole('button', { name: '退出登录' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await signInAsNewLearner(page, server);
  await restartAt(page, '/photo-solver-history');
  await expect(page.getByText('暂无拍照解题记录')).toBeVisible();
});
