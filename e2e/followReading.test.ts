import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { holdMicrophone, microphone, readAloud, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const ITEM = '/russian-news/articles/baikal';

async function startSignedIn(page: Page, server: LearningServer): Promise<void> {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await openSheet(page);
}

async function openSheet(page: Page): Promise<void> {
  await restartAt(page, '/russian-news-detail?id=baikal');
  await page.getByRole('button', { name: '打开跟读评价' }).click();
}

/** The sentence as it is spoken in the news. */
const getVoice = (server: LearningServer) => `${server.apiBaseUrl}/russian-news/media/baikal/0.mp3`;

/** What reaches the assessment service and the object store. */
const listCalls = (server: LearningServer) =>
  server.requests
    .filter(({ path }) => path.startsWith(`${ITEM}/follow-reading`) || path.startsWith('/object-store'))
    .map((request) => ({ ...request, name: `${request.method} ${request.path.split('?')[0]}` }));

const countReads = (server: LearningServer) =>
  listCalls(server).filter(({ name }) => name.startsWith(`GET ${ITEM}/follow-reading/assessments/`)).length;

const forceAssessment = (server: LearningServer, assessment: object) =>
  server.force(
    { method: 'GET', path: /\/follow-reading\/assessments\// },
    { kind: 'answer', status: 200, body: { assessment: { id: '1', ...assessment } } },
  );

test('a sentence is scored, though each request on the way there loses its first answer', async ({
  page,
  server,
}) => {
  await startSignedIn(page, server);
  const lost = new Set<string>();
  await page.route(/\/follow-reading\/(upload-token|assessments|.*recording)/, async (route) => {
    const call = `${route.request().method()} ${route.request().url()}`;
    if (lost.has(call)) return route.continue();
    lost.add(call);
    await route.fetch();
    await route.abort();
  });
  await readAloud(page, 4.5, getVoice(server));
  await expect(page.getByText('评估完成。')).toBeVisible({ timeout: 30_000 });
  expect(lost.size).toBe(4);
});

test('a sentence is recorded, sent and scored by how much of it was read', async ({ page, server }) => {
  await startSignedIn(page, server);
  await readAloud(page, 4.5, getVoice(server));
  await expect(page.getByText('准确度 -- · 完整度 100 · 流利度 --')).toBeVisible();

  const [token, upload, submission, ...reads] = listCalls(server);
  expect(token).toMatchObject({
    name: `POST ${ITEM}/follow-reading/upload-token`,
    body: { segmentIndex: 0, mimeType: 'audio/webm' },
  });
  const { requestId, byteSize, durationMs } = token!.body as Record<string, unknown>;
  expect(upload!.name).toMatch(/^PUT \/object-store\/follow-reading\//);
  expect(upload!.headers).toMatchObject({ 'content-type': 'audio/webm', 'x-object-acl': 'private' });
  expect(upload!.headers).not.toHaveProperty('authorization');
  expect(submission).toMatchObject({
    name: `POST ${ITEM}/follow-reading/assessments`,
    body: { idempotencyKey: requestId, audioByteSize: byteSize, audioDurationMs: durationMs },
  });
  expect(reads).toHaveLength(3);

  await page.getByRole('button', { name: '播放我的录音' }).click();
  await expect(page.getByRole('button', { name: '暂停我的录音' })).toBeVisible();

  await readAloud(page, 1.2, getVoice(server));
  await expect(page.getByText('只听到了一部分，请读完整句。')).toBeVisible();
});

test('what is too short stays on the phone, and what is too long ends at its limit', async ({
  page,
  server,
}) => {
  server.world.followReading.config.maxRecordingMs = 3_000;
  await startSignedIn(page, server);
  const start = Date.now();
  await page.clock.setFixedTime(start);
  await holdMicrophone(page);
  await page.clock.setFixedTime(start + 200);
  await page.mouse.up();
  await expect(page.getByRole('alert')).toHaveText('录音太短，请完整跟读当前句子。');

  await holdMicrophone(page);
  await page.waitForTimeout(500);
  await page.clock.setFixedTime(start + 5_200);
  await page.waitForTimeout(500);
  expect(listCalls(server)).toEqual([]);
  await page.mouse.up();
  await expect.poll(() => listCalls(server)[0]?.body).toMatchObject({ durationMs: 3_000 });
});

test('a score that takes long can be asked for again', async ({ page, server }) => {
  await page.clock.install();
  await startSignedIn(page, server);
  const letAnswer = forceAssessment(server, { status: 'queued' });
  await readAloud(page, 0.8);
  await expect(async () => {
    await page.clock.runFor(1_500);
    await expect(page.getByText('评估时间较长，任务仍在后台处理中。')).toBeVisible({ timeout: 50 });
  }).toPass({ intervals: [0] });
  expect(countReads(server)).toBe(24);

  letAnswer();
  forceAssessment(server, { status: 'completed', pronScore: 87.5, accuracyScore: 91.2 });
  await page.getByRole('button', { name: '刷新结果' }).click();
  await expect(page.getByText('88', { exact: true })).toBeVisible();
  await expect(page.getByText('准确度 91 · 完整度 -- · 流利度 --')).toBeVisible();
  expect(countReads(server)).toBe(25);
});

test('what the store refuses, or the learner closes, is not submitted', async ({ page, server }) => {
  await startSignedIn(page, server);
  const store = { method: 'PUT', path: /^\/object-store/ };
  server.force(store, { kind: 'answer', status: 403, body: 'x'.repeat(2_000) }, 1);
  await readAloud(page, 0.8);
  await expect(page.getByRole('alert')).toHaveText(`录音上传失败（403: ${'x'.repeat(500)}）`);

  const letUpload = server.hold(store, 1);
  await readAloud(page, 0.8);
  await expect.poll(() => listCalls(server).filter(({ method }) => method === 'PUT')).toHaveLength(2);
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(page.getByText('跟读评价')).toHaveCount(0);
  letUpload();
  await page.getByRole('button', { name: '打开跟读评价' }).click();
  await expect(page.getByText('播放已暂停，先跟读当前句子。')).toBeVisible();
  await expect(page.getByRole('button', { name: '播放我的录音' })).toBeDisabled();
  await readAloud(page, 0.8);
  await expect.poll(() => countReads(server)).toBeGreaterThan(0);
  expect(
    listCalls(server).filter(({ name }) => name === `POST ${ITEM}/follow-reading/assessments`),
  ).toHaveLength(1);
});

test('guests are asked to sign in, and a closed service says so', async ({ page, server }) => {
  await startAndAgree(page);
  await openSheet(page);
  await expect(microphone(page)).toBeEnabled();
  await microphone(page).click();
  await expect(page.getByRole('alert')).toHaveText('请先登录后再使用跟读评估。');
  const config = server.requests.find(({ path }) => path === '/follow-reading/config');
  expect(config?.headers).not.toHaveProperty('authorization');

  server.world.followReading.config.enabled = false;
  await openSheet(page);
  await expect(page.getByText('跟读评估暂未开放。')).toBeVisible();
  await expect(microphone(page)).toBeDisabled();
});
