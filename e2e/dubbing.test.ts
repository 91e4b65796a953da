import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { button, loseNextAnswer, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const AUDIO = /^\/ai-dubbing\/storage\//;

const list = ({ requests }: LearningServer, path: string | RegExp) =>
  requests.filter((request) => (typeof path === 'string' ? request.path === path : path.test(request.path)));

async function openDubbing(page: Page, server: LearningServer) {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await restartAt(page, '/ai-dubbing');
  await expect(page.getByText('今日 0/20')).toBeVisible();
  return learner;
}

async function generate(page: Page, text: string) {
  await page.getByRole('textbox', { name: '俄语文本' }).fill(text);
  await page.getByRole('button', { name: /^(生成配音|重新生成)$/ }).click();
}

/** As a phone that clears up does. */
function loseAudioFiles(page: Page) {
  return page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    const documents = await root.getDirectoryHandle('documents');
    await documents.removeEntry('ai-dubbing', { recursive: true });
  });
}

test('a text becomes audio once, which plays from the phone after a reload too', async ({ page, server }) => {
  await openDubbing(page, server);
  await page.getByRole('textbox', { name: '俄语文本' }).fill('Привет, мир');
  await expect(page.getByText('字符 10/500')).toBeVisible();
  await button(page, '生成配音').dblclick();
  await expect(page.getByText('已保存', { exact: true })).toBeVisible();
  await expect(page.getByText('今日 1/20')).toBeVisible();
  expect(list(server, '/ai-dubbing/jobs')).toHaveLength(1);

  await button(page, '播放').click();
  await expect(page.getByText('系统配音')).toBeVisible();
  await expect(page.getByText('0:01', { exact: true }).first()).toBeVisible();
  await button(page, '暂停').click();
  await button(page, '播放').first().click();
  await expect(button(page, '暂停')).toBeVisible();
  await generate(page, 'Пока, мир');
  await expect(page.getByText('系统配音')).toBeHidden();
  await expect(page.getByText('已保存', { exact: true })).toBeVisible();

  await restartAt(page, '/ai-dubbing');
  await expect(page.getByText('今日 2/20')).toBeVisible();
  await button(page, '生成历史').click();
  const before = server.requests.length;
  await page.getByRole('group', { name: 'Привет, мир' }).getByRole('button', { name: '播放' }).click();
  await expect(page.getByText('0:01', { exact: true }).first()).toBeVisible();
  expect(server.requests.slice(before).filter(({ path }) => path.startsWith('/ai-dubbing'))).toEqual([]);
});

test('each line of a dialogue has a voice of its own, and the pause chosen before it', async ({
  page,
  server,
}) => {
  await openDubbing(page, server);
  await button(page, '对话').click();
  await expect(button(page, '第 1 句音色，女声 1')).toBeVisible();
  await expect(button(page, '第 2 句音色，男声 1')).toBeVisible();
  await button(page, '停顿，500ms').click();
  await button(page, '添加台词').click();
  await expect(button(page, '第 3 句音色，女声 2')).toBeVisible();
  await button(page, '停顿，600ms').click();
  for (const number of [1, 2, 3]) {
    await page.getByRole('textbox', { name: `第 ${number} 句台词` }).fill(`Это ${number}.`);
  }
  await button(page, '生成配音').click();
  await expect(page.getByText('已保存', { exact: true })).toBeVisible();
  expect(list(server, '/ai-dubbing/jobs')[0]?.body).toMatchObject({
    title: 'Это 1.',
    dialogueLines: [{ pauseMs: 500 }, { pauseMs: 500 }, { text: 'Это 3.', pauseMs: 600 }],
    settings: { pauseMs: 700 },
  });
});

test('nothing too long is sent', async ({ page, server }) => {
  server.world.dubbing.perRequestCharacterLimit = 9;
  await openDubbing(page, server);
  await page.getByRole('textbox', { name: '俄语文本' }).fill('Привет, мир');
  await expect(page.getByText('超过单次 9 字限制')).toBeVisible();
  await expect(button(page, '生成配音')).toBeDisabled();
});

test('audio that could not be saved is saved later; once the server has dropped it, its row goes', async ({
  page,
  server,
}) => {
  await openDubbing(page, server);
  const mend = server.force({ path: AUDIO }, { kind: 'answer', status: 500 });
  await generate(page, 'Привет');
  await expect(page.getByRole('dialog', { name: '音频已生成，本机保存失败' })).toBeVisible();
  await button(page, '知道了').click();
  await button(page, '生成历史').click();
  await expect(page.getByText('单人朗读 · 等待保存，可重试')).toBeVisible();
  mend();
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, '重试保存').click()]);
  expect(download.suggestedFilename()).toBe('Привет.mp3');
  await expect(page.getByText('单人朗读 · 已保存到本机')).toBeVisible();

  await loseAudioFiles(page);
  const restore = server.force({ path: AUDIO }, { kind: 'drop' });
  await button(page, '播放').click();
  await expect(page.getByRole('dialog', { name: '播放失败' })).toBeVisible();
  await button(page, '知道了').click();
  await expect(page.getByText('系统配音')).toBeHidden();
  restore();

  server.world.dubbing.audioLifetimeMs = 0;
  await button(page, '重试保存').click();
  await expect(page.getByText('音频已过期，请重新生成。')).toBeVisible();
  await button(page, '知道了').click();
  await expect(page.getByText('暂无历史')).toBeVisible();
});

test('audio is kept for whoever doesn’t wait for it, and made once though its answer was lost', async ({
  page,
  server,
}) => {
  const { jobs, projects } = server.world.dubbing;
  jobs.readsUntilDone = Infinity;
  await openDubbing(page, server);
  // The server makes it, and nobody hears of that.
  await loseNextAnswer(page, '/ai-dubbing/jobs');
  await generate(page, 'Привет');
  await expect(page.getByRole('dialog', { name: '生成失败' })).toBeVisible();
  await button(page, '知道了').click();
  await button(page, '生成配音').click();
  await expect(page.getByText('今日 1/20')).toBeVisible();
  await expect(button(page, '加载中...')).toBeVisible();
  expect(projects.size).toBe(1);

  await restartAt(page, '/ai-dubbing');
  await button(page, '生成历史').click();
  const audioUrl = { path: /^\/ai-dubbing\/projects\/.*\/audio-url$/ };
  server.force(audioUrl, { kind: 'answer', status: 404 }, 1);
  await button(page, '重试保存').click();
  await expect(page.getByText('音频还在生成，请稍后再试。')).toBeVisible();
  await button(page, '知道了').click();
  jobs.readsUntilDone = 0;
  await button(page, '重试保存').click();
  await expect(page.getByText('单人朗读 · 已保存到本机')).toBeVisible();
});

test('a failed job says why, and a closed service leaves the history open', async ({ page, server }) => {
  await openDubbing(page, server);
  await generate(page, 'Привет');
  await expect(page.getByText('已保存', { exact: true })).toBeVisible();
  server.world.dubbing.failure = { errorCode: 'azure-speech-tts-timeout', errorMessage: 'timed out' };
  await generate(page, 'Привет ещё раз');
  await expect(page.getByText('生成失败 · 语音生成超时，请稍后重试。')).toBeVisible();
  await expect(button(page, '生成配音')).toBeEnabled();
  await button(page, '生成历史').click();
  await expect(page.getByText('1 条', { exact: true })).toBeVisible();

  server.world.dubbing.enabled = false;
  await restartAt(page, '/ai-dubbing');
  await expect(page.getByText('文字转音频暂未开放。')).toBeVisible();
  await expect(button(page, '生成配音')).toBeDisabled();
  await button(page, '生成历史').click();
  await expect(button(page, '播放')).toBeEnabled();
});
