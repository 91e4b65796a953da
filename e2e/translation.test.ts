import { decode } from 'jpeg-js';
import type { LearningServer } from '../learning-server/server';
import CAMERA_COLOURS from './cameraColours.json';
import { expect, type Page, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const listTranslations = ({ requests }: LearningServer) =>
  requests.filter(({ path }) => path === '/translation/translate').map(({ body }) => body as Sent);
type Sent = { sourceLanguage: string; targetLanguage: string; text: string; idempotencyKey: string };

const sourceText = (page: Page) => page.getByRole('textbox', { name: '原文' });
const translateButton = (page: Page) => page.getByRole('button', { name: '翻译', exact: true });

async function openTranslation(page: Page, server: LearningServer, query = '') {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await restartAt(page, `/translation${query}`);
  await expect(page.getByText(/^今日剩余 \d+ 字符$/)).toBeVisible();
  return learner;
}

async function openCamera(page: Page) {
  await page.getByRole('button', { name: '拍照识别' }).click();
  await page.getByRole('button', { name: '拍照翻译' }).click();
}

test('a text from the address is translated once, by itself', async ({ page, server }) => {
  server.world.translation.jobs.readsUntilDone = 2;
  await openTranslation(page, server, '?sourceLanguage=ru&targetLanguage=zh&text=привет');
  await expect(page.getByText('你好！')).toBeVisible();
  await expect(page.getByText('今日剩余 4994 字符')).toBeVisible();
  expect(listTranslations(server)).toEqual([
    {
      sourceLanguage: 'ru',
      targetLanguage: 'zh',
      text: 'привет',
      idempotencyKey: expect.stringMatching(/^text-/),
    },
  ]);

  // A reload is the same request, and costs nothing more.
  await page.reload();
  await expect(page.getByText('你好！')).toBeVisible();
  await expect(page.getByText('今日剩余 4994 字符')).toBeVisible();

  await page.getByRole('button', { name: '交换翻译语种' }).click();
  await expect(sourceText(page)).toHaveValue('');
  await expect(page.getByText('译文将出现在这里')).toBeVisible();
});

test('a late answer stands under its own text only', async ({ page, server }) => {
  await openTranslation(page, server, '?sourceLanguage=ru&targetLanguage=zh');
  await sourceText(page).fill('привет');
  const letAnswer = server.hold({ path: '/translation/translate' });
  await translateButton(page).click();
  await sourceText(page).fill('до свидания');
  letAnswer();
  await expect(page.getByText('今日剩余 4994 字符')).toBeVisible();
  await expect(page.getByText('译文将出现在这里')).toBeVisible();
  await sourceText(page).fill('привет');
  await expect(page.getByText('你好！')).toBeVisible();
});

test('a photo keeps its translation when an earlier text is answered after it', async ({ page, server }) => {
  server.world.translation.unknownPictureText = 'Спасибо';
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const letBegin = server.hold({ path: '/translation/quota' }, 1);
  const letAnswer = server.hold({ path: '/translation/translate' });
  await restartAt(page, '/translation?sourceLanguage=ru&targetLanguage=zh&text=привет');
  await page.getByRole('button', { name: '拍照识别' }).click();
  letBegin();
  await expect.poll(() => listTranslations(server)).toHaveLength(1);
  await page.getByRole('button', { name: '拍照翻译' }).click();
  await page.getByRole('button', { name: '拍照翻译' }).click();
  await page.getByRole('button', { name: '完成裁切' }).click();
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(page.getByText('谢谢！')).toBeVisible();
  letAnswer();
  await expect(translateButton(page)).toBeEnabled();
  await expect(page.getByText('谢谢！')).toBeVisible();
});

test('what could not be read at the start can be read again, also after a press on the camera', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const mend = server.force({ path: '/translation/quota' }, { kind: 'answer', status: 500 });
  await restartAt(page, '/translation');
  const retry = page.getByRole('button', { name: '重试' });
  await expect(retry).toBeVisible();
  await openCamera(page);
  mend();
  await retry.click();
  await expect(page.getByText(/^今日剩余 \d+ 字符$/)).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('no text beyond the limit is sent; a refused one gets a new key, a lost one keeps its own', async ({
  page,
  server,
}) => {
  server.world.translation.perRequestCharacterLimit = 10;
  await openTranslation(page, server);
  await sourceText(page).fill('хорошо бы!!');
  await expect(page.getByText('输入文本超过本次翻译字符上限。')).toBeVisible();
  await expect(translateButton(page)).toBeDisabled();
  expect(listTranslations(server)).toEqual([]);

  await sourceText(page).fill('хорошо');
  const path = '/translation/translate';
  const refusal = { code: 'TRANSLATION_QUOTA_EXHAUSTED' };
  server.force({ path }, { kind: 'answer', status: 429, body: refusal }, 1);
  await translateButton(page).click();
  await expect(page.getByText('今日翻译次数已用完。')).toBeVisible();

  const mend = server.force({ path }, { kind: 'drop' });
  await translateButton(page).click();
  await expect(page.getByText(/^无法连接翻译服务/)).toBeVisible();
  mend();
  await translateButton(page).click();
  await expect(page.getByRole('heading', { name: '译文' })).toBeVisible();

  const [refused, ...others] = new Set(listTranslations(server).map((sent) => sent.idempotencyKey));
  expect(refused).toBeDefined();
  expect(others).toHaveLength(1);
});

test('one quarter of what the camera sees is cut out, sent and read; its text can be had again', async ({
  page,
  server,
}) => {
  server.world.translation.unknownPictureText = 'Спасибо, всё хорошо.\nА у вас?';
  await openTranslation(page, server);
  await openCamera(page);
  await page.getByRole('button', { name: '拍照翻译' }).click();
  // Going back to the camera, it must be ready anew.
  await page.getByRole('button', { name: '取消裁切' }).click();
  await page.getByRole('button', { name: '拍照翻译' }).click();

  const corner = page.getByLabel('调整裁切框左上角');
  const { x, y, width, height } = (await page.getByLabel('拖动裁切框').boundingBox())!;
  await corner.hover();
  await page.mouse.down();
  await page.mouse.move(x + width / 2 + 20, y + height / 2 + 20, { steps: 4 });
  await page.mouse.up();
  await page.getByRole('button', { name: '完成裁切' }).click();
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(sourceText(page)).toHaveValue('Спасибо, всё хорошо. А у вас?');
  await expect(page.getByText('谢谢，一切都好。您呢？')).toBeVisible();

  const [stored] = server.world.objects.stored.values();
  const [announced] = server.world.objects.expected.values();
  expect(announced).toEqual({ mimeType: 'image/jpeg', byteSize: stored?.bytes.length });
  const picture = decode(stored!.bytes);
  const corners = [0, picture.data.length - 4].map((place) => [...picture.data.subarray(place, place + 3)]);
  for (const colour of corners) {
    colour.forEach((value, channel) => {
      expect(Math.abs(value - CAMERA_COLOURS.bottomRight.rgb[channel]!)).toBeLessThan(12);
    });
  }

  // Who began with Chinese goes on from Russian, now and when the text comes from the history.
  await translateButton(page).click();
  await page.getByRole('button', { name: '交换翻译语种' }).click();
  await openCamera(page);
  await page.getByRole('button', { name: '识别历史' }).click();
  await page.getByRole('button', { name: /Спасибо, всё хорошо/ }).click();
  await expect(sourceText(page)).toHaveValue('Спасибо, всё хорошо. А у вас?');
  await translateButton(page).click();
  await expect(page.getByText('谢谢，一切都好。您呢？')).toBeVisible();
  const directions = listTranslations(server).map((sent) => `${sent.sourceLanguage} ${sent.targetLanguage}`);
  expect(directions).toEqual(['ru zh', 'ru zh']);
});

test('a picture without text stays on the screen, is not kept, and can be sent anew', async ({
  page,
  server,
}) => {
  server.world.translation.unknownPictureText = '';
  await openTranslation(page, server);
  await openCamera(page);
  await page.getByRole('button', { name: '拍照翻译' }).click();
  await page.getByRole('button', { name: '完成裁切' }).click();
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(page.getByText('未识别到可翻译文字，请重新拍摄或选择清晰文本。')).toBeVisible();

  server.world.translation.unknownPictureText = 'Спасибо';
  await page.getByRole('button', { name: '使用图片' }).click();
  await expect(sourceText(page)).toHaveValue('Спасибо');
  await openCamera(page);
  await page.getByRole('button', { name: '识别历史' }).click();
  await expect(page.getByRole('dialog').getByText(/^\d+月\d+日/)).toHaveCount(1);
});

test('without the camera there are three ways on', async ({ page, server }) => {
  await page.addInitScript(() => {
    const refuse = () => Promise.reject(new DOMException('', 'NotAllowedError'));
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = (wanted) => {
      mediaDevices.getUserMedia = refuse;
      return open(wanted);
    };
    navigator.permissions.query = async () => ({ state: 'denied' }) as PermissionStatus;
  });
  await openTranslation(page, server);
  // It may be used, but then doesn't open.
  await openCamera(page);
  await expect(page.getByText('无法打开相机，请稍后重试或从相册选择图片。')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await openCamera(page);
  await expect(page.getByText('需要开启摄像头权限后才能拍照，也可以从相册选择图片。')).toBeVisible();

  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '选择其他图片' }).click(),
  ]);
  await chooser.setFiles('learning-server/photo/content/pictures/sign.jpg');
  await page.getByRole('button', { name: '取消裁切' }).click();
  await expect(page.getByRole('button', { name: '重新拍照' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(sourceText(page)).toBeVisible();
});
