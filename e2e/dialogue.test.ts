import type { Locator } from '@playwright/test';
import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const SUBMITTED = '语音已发送，识别中...';

const startButton = (page: Page) => page.getByRole('button', { name: '开始情景对话' });
const hangUpButton = (page: Page) => page.getByRole('button', { name: '挂断情景对话会话' });
const microphone = (page: Page) => page.getByRole('button', { name: '按住录制情景对话语音，松开发送' });
const replayButtons = (page: Page) => page.getByRole('button', { name: '重新播放语音' });
/** The answer whose sound is on. */
const heardAnswer = (page: Page) => page.getByRole('button', { name: '重新播放语音', pressed: true });

async function openDialogue(page: Page, server: LearningServer, query = ''): Promise<void> {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, `/scenario-dialogue${query}`);
}

async function startCall(page: Page): Promise<void> {
  await startButton(page).click();
  await expect(microphone(page)).toBeEnabled();
}

async function hold(page: Page): Promise<void> {
  await expect(microphone(page)).toBeEnabled();
  await microphone(page).hover();
  await page.mouse.down();
  await expect(page.getByText('正在听…')).toBeVisible();
}

async function say(page: Page, timeMs = 600): Promise<void> {
  await hold(page);
  await page.waitForTimeout(timeMs);
  await page.mouse.up();
}

/** Puts a finger on it, and gives what lifts the finger. */
async function touch(page: Page, target: Locator): Promise<() => Promise<unknown>> {
  const { x, y, width, height } = (await target.boundingBox())!;
  const browser = await page.context().newCDPSession(page);
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  return () => browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

const listFrames = (server: LearningServer, place = -1) =>
  server.world.dialogue.sessions.at(place)!.frames.map(({ type }) => type);

test('a learner speaks, reads what was understood, and hears the answer', async ({ page, server }) => {
  const { rules, sessions } = server.world.dialogue;
  rules.heard = ['Капучино, пожалуйста.'];
  await openDialogue(page, server);
  await startButton(page).dblclick();
  await say(page, 1_500);
  await expect(page.getByText('Капучино, пожалуйста.')).toBeVisible();
  await expect(replayButtons(page)).toHaveCount(1);
  await expect(heardAnswer(page)).toHaveCount(1);

  expect(sessions).toHaveLength(1);
  expect(listFrames(server)).toEqual(['session.start', 'audio.append', 'audio.commit']);
  const [start, audio] = sessions[0]!.frames;
  expect(start).toEqual({
    type: 'session.start',
    idempotencyKey: expect.stringMatching(/^scenario-dialogue-/),
    mimeType: 'audio/webm',
    audioFormat: 'encoded_file',
    sessionContext: { scenarioId: 'coffee', voice: 'Tina', targetLanguage: 'ru' },
  });
  expect(audio).toMatchObject({ audioBase64: expect.stringMatching(/^GkXf/) }); // So begins every WebM file.

  await expect(heardAnswer(page)).toHaveCount(0);
  await replayButtons(page).click();
  await expect(heardAnswer(page)).toHaveCount(1);

  // Who speaks up is not talked over. A finger is noticed as a mouse is.
  const liftFinger = await touch(page, microphone(page));
  await expect(page.getByText('正在听…')).toBeVisible();
  await expect(heardAnswer(page)).toHaveCount(0);
  await page.waitForTimeout(500);
  await liftFinger();
  await expect(replayButtons(page)).toHaveCount(2);
});

test('a touch, or a finger drawn up, sends nothing', async ({ page, server }) => {
  await openDialogue(page, server);
  await startCall(page);
  await microphone(page).click();
  await expect(microphone(page)).toBeEnabled();
  await hold(page);
  await page.waitForTimeout(500);
  await page.mouse.move(195, 500, { steps: 3 });
  await expect(page.getByText('松开取消')).toBeVisible();
  await page.mouse.up();
  await expect(page.getByText('正在听…')).toHaveCount(0);
  expect(listFrames(server)).toEqual(['session.start']);
});

test('what is too long is sent by itself, once', async ({ page, server }) => {
  server.world.dialogue.config.limits.maxRecordingMs = 1_500;
  await openDialogue(page, server);
  await startCall(page);
  await microphone(page).hover();
  await page.mouse.down();
  await expect(replayButtons(page)).toHaveCount(1);
  await page.mouse.up();
  await expect(microphone(page)).toBeEnabled();
  expect(listFrames(server)).toEqual(['session.start', 'audio.append', 'audio.commit']);
});

test('whoever waits in the queue sees the place, and can leave', async ({ page, server }) => {
  const { rules, sessions, admitAll } = server.world.dialogue;
  rules.aheadCount = 3;
  await openDialogue(page, server);
  await startButton(page).click();
  await expect(page.getByText('前面还有 3 人排队')).toBeVisible();
  await page.getByRole('button', { name: '音色与速度设置' }).click();
  await page.getByRole('alertdialog', { name: '请先结束通话' }).getByRole('button').click();
  await hangUpButton(page).click();
  await expect.poll(() => sessions[0]!.isOpen()).toBe(false);

  await startButton(page).click();
  await expect(page.getByText('前面还有 3 人排队')).toBeVisible();
  admitAll();
  await expect(microphone(page)).toBeEnabled();
});

test('at its limit a session hands over unnoticed, or asks to connect again', async ({ page, server }) => {
  const { rules, sessions } = server.world.dialogue;
  rules.turnLimit = 1;
  rules.heard = ['Капучино, пожалуйста.'];
  await openDialogue(page, server);
  await startCall(page);
  await say(page);
  await expect.poll(() => sessions.length).toBe(2);
  await expect(microphone(page)).toBeEnabled();
  await expect(heardAnswer(page)).toHaveCount(1);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  expect(sessions[1]!.frames[0]).toMatchObject({
    rolloverToken: expect.stringMatching(/^rollover-/),
    resumeContext: { messages: [{ role: 'user', text: 'Капучино, пожалуйста.' }, { role: 'assistant' }] },
  });

  // A session that ends under the finger doesn't interrupt the sentence.
  await hold(page);
  sessions[1]!.fail('aliyun-realtime-turn-limit', '', 'next');
  await expect.poll(() => sessions.length).toBe(3);
  await page.waitForTimeout(400);
  await page.mouse.up();
  await expect(replayButtons(page)).toHaveCount(2);
  await expect.poll(() => sessions.length).toBe(4);

  rules.handsOver = false;
  await say(page);
  await page.getByRole('alertdialog', { name: '需要重新连接' }).getByRole('button').click();
  await expect(replayButtons(page)).toHaveCount(3);
  await expect(startButton(page)).toBeEnabled();
  expect(sessions).toHaveLength(4);

  // The partner still knows what was said, also after a wait in vain.
  rules.aheadCount = 3;
  await startButton(page).click();
  await expect(page.getByText('前面还有 3 人排队')).toBeVisible();
  await hangUpButton(page).click();
  rules.aheadCount = 0;
  await startCall(page);
  expect(sessions[5]!.frames[0]).toMatchObject({ resumeContext: { messages: Array(6).fill({}) } });

  // What the learner has ended comes back in no later call, nor when that hands over.
  await hangUpButton(page).click();
  await startCall(page);
  expect(sessions[6]!.frames[0]).not.toHaveProperty('resumeContext');
  rules.handsOver = true;
  await say(page);
  await expect
    .poll(() => sessions[7]?.frames[0])
    .toMatchObject({ resumeContext: { messages: Array(2).fill({}) } });
});

test('a turn without an answer fails, an answer without sound counts', async ({ page, server }) => {
  const { rules } = server.world.dialogue;
  rules.hasVoice = false;
  rules.heard = ['Капучино, пожалуйста.'];
  await page.clock.install();
  await openDialogue(page, server);
  await startCall(page);
  await say(page);
  await expect(page.getByText(/Вам маленький, средний или большой\?/)).toBeVisible();
  await expect(replayButtons(page)).toHaveCount(0);

  rules.isSilent = true;
  await say(page);
  await expect(page.getByText(SUBMITTED)).toBeVisible();
  await page.clock.runFor(60_000);
  await expect(page.getByText('发送失败，请重试')).toBeVisible();
  await expect(startButton(page)).toBeEnabled();
});

test('whoever speaks on before an answer sounds is heard', async ({ page, server }) => {
  const { rules, sessions } = server.world.dialogue;
  rules.isSilent = true;
  await openDialogue(page, server);
  await startCall(page);
  await say(page);
  await expect(page.getByText(SUBMITTED)).toBeVisible();
  sessions[0]!.send({
    type: 'response.done',
    provider: 'stand-in',
    model: 'stand-in',
    assistantText: 'Слушаю вас.',
    // The phone tries for two seconds to play it.
    assistantAudioBase64: 'AAAA',
    assistantAudioMimeType: 'audio/mpeg',
    durationMs: 0,
  });
  await expect(page.getByText('Слушаю вас.')).toBeVisible();
  await say(page);
  await expect.poll(() => listFrames(server).filter((type) => type === 'audio.commit')).toHaveLength(2);
  await expect(page.getByText(SUBMITTED)).toBeVisible();
  await hangUpButton(page).click();
  await expect(page.getByText(SUBMITTED)).toHaveCount(0);
});

test('a press that leads to nothing says why', async ({ page, server }) => {
  await openDialogue(page, server);
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    const refuse = () => Promise.reject(new DOMException('', 'NotAllowedError'));
    Object.assign(globalThis, {
      allowMicrophone: () => Reflect.deleteProperty(mediaDevices, 'getUserMedia'),
    });
    mediaDevices.getUserMedia = refuse;
  });
  await startCall(page);
  await microphone(page).hover();
  await page.mouse.down();
  await expect(page.getByRole('button', { name: '需要麦克风权限才能进行情景对话。' })).toBeVisible();
  await page.mouse.up();

  await page.evaluate('allowMicrophone()');
  await microphone(page).click();
  const hint = page.getByRole('button', { name: '按住说话，松开发送', exact: true });
  await expect(hint).toBeVisible();
  await say(page);
  await expect(hint).toHaveCount(0);
  await expect(replayButtons(page)).toHaveCount(1);

  // The phone has lost the recording.
  await page.evaluate(() => {
    const { fetch } = globalThis;
    globalThis.fetch = (address, init) =>
      String(address).startsWith('blob:') ? Promise.reject(new TypeError()) : fetch(address, init);
  });
  await say(page);
  await expect(page.getByRole('button', { name: '录音没有成功，请再说一次。' })).toBeVisible();

  server.world.dialogue.sessions[0]!.fail('provider-gone', 'upstream closed');
  await page.getByRole('button', { name: '实时对话连接已断开，请重试。' }).click();
  await expect(startButton(page)).toBeEnabled();
});

test('a call ends when another page opens, and nothing that comes late changes it', async ({
  page,
  server,
}) => {
  const { rules, sessions } = server.world.dialogue;
  rules.isSilent = true;
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '首页', exact: true }).click();
  await page.getByRole('button', { name: '情景对话', exact: true }).click();
  await startCall(page);
  await say(page);
  await expect(page.getByText(SUBMITTED)).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect.poll(() => listFrames(server).at(-1)).toBe('session.cancel');
  await expect.poll(() => sessions[0]!.isOpen()).toBe(false);
});

test('nothing begins before the settings are there, and then without the server', async ({
  page,
  server,
}) => {
  const { dialogue } = server.world;
  const config = { path: '/speech/scenario-dialogue/config' };
  const letAnswer = server.hold(config, 1);
  await openDialogue(page, server, '?scenarioId=boarding');
  await expect(startButton(page)).toBeDisabled();
  letAnswer();
  await startCall(page);
  expect(dialogue.sessions[0]!.frames[0]).toMatchObject({ sessionContext: { scenarioId: 'boarding' } });

  server.force(config, { kind: 'answer', status: 500 });
  await restartAt(page, '/scenario-dialogue');
  await page.getByRole('button', { name: '情景模式' }).click();
  await page.getByRole('button', { name: /^火车检票/ }).click();
  await startCall(page);
  expect(dialogue.sessions[1]!.frames[0]).toMatchObject({ sessionContext: { scenarioId: 'train_ticket' } });
});

test('answers are translated once, and own sentences corrected', async ({ page, server }) => {
  server.world.dialogue.rules.heard = ['Я хочу один чашка чая.'];
  await openDialogue(page, server);
  const letAnswer = server.hold({ path: '/translation/translate' });
  const translate = page.getByRole('button', { name: '翻译句子' });
  await translate.click();
  await page.getByRole('button', { name: '关闭译文' }).click();
  letAnswer();
  await expect(translate).not.toHaveAttribute('aria-busy', 'true');
  await expect(page.getByText('您好！您想点什么？')).toHaveCount(0);
  await translate.click();
  await expect(page.getByText('您好！您想点什么？')).toBeVisible();
  expect(server.requests.filter(({ path }) => path === '/translation/translate')).toHaveLength(1);

  await startCall(page);
  await say(page);
  const letEvaluation = server.hold({ path: '/speech/scenario-dialogue/grammar-evaluations' });
  await page.getByRole('button', { name: '语法评估' }).click();
  // What comes while the learner speaks doesn't take the sentence away.
  await hold(page);
  letEvaluation();
  await expect(page.getByRole('button', { name: '查看修正' })).toBeVisible();
  await page.waitForTimeout(400);
  await page.mouse.up();
  const sheet = page.getByRole('dialog', { name: '智能修正结果' });
  await expect(sheet.getByText('Я хочу одну чашку чая.')).toBeVisible();
  await expect.poll(() => listFrames(server).filter((type) => type === 'audio.commit')).toHaveLength(2);

  // Another one that fails doesn't close what is being read.
  await sheet.press('Escape');
  await expect(sheet).toHaveCount(0);
  let letFail = () => {};
  const failure = new Promise<void>((resolve) => (letFail = resolve));
  await page.route('**/grammar-evaluations', async (route) => {
    await failure;
    await route.fulfill({ status: 500 });
  });
  await page.getByRole('button', { name: '语法评估' }).click();
  await page.getByRole('button', { name: '查看修正' }).click();
  await expect(sheet).toBeVisible();
  letFail();
  await expect(page.getByText('语法评估失败，请稍后重试。')).toBeAttached();
  await expect(sheet).toBeVisible();
});

test('a conversation is taken up again, by whoever held it', async ({ page, server }) => {
  const { rules, sessions } = server.world.dialogue;
  rules.heard = ['Капучино, пожалуйста.', 'Большой, пожалуйста.'];
  await openDialogue(page, server);
  await startCall(page);
  await say(page);
  await expect(replayButtons(page)).toHaveCount(1);
  await say(page);
  await expect(replayButtons(page)).toHaveCount(2);

  await page.getByRole('button', { name: '返回' }).click();
  await page.getByRole('button', { name: '情景对话', exact: true }).click();
  await expect(page.getByText('1 条')).toBeVisible();
  await page.getByRole('button', { name: /^购买咖啡，/ }).click();
  await expect(page.getByText('Большой, пожалуйста.')).toBeVisible();
  await expect(page.getByText('Здравствуйте! Что вы хотите заказать?')).toHaveCount(0);
  await startCall(page);
  expect(sessions[1]!.frames[0]).toMatchObject({ resumeContext: { messages: Array(4).fill({}) } });
  await say(page);
  await expect(replayButtons(page)).toHaveCount(1);
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText('1 条')).toBeVisible();

  await restartAt(page, '/profile');
  await page.getByRole('button', { name: '退出登录' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await signInAsNewLearner(page, server);
  await restartAt(page, '/scenario-dialogue-history');
  await expect(page.getByText('暂无本地对话记录')).toBeVisible();
});

test('voice and speed are kept for the next time', async ({ page, server }) => {
  await openDialogue(page, server);
  await page.getByRole('button', { name: '音色与速度设置' }).click();
  await page.getByRole('button', { name: 'Алексей阿列克谢' }).click();
  await page.getByRole('button', { name: '1.25x' }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await restartAt(page, '/scenario-dialogue-history');
  await expect(page.getByText('购买咖啡 · Алексей阿列克谢 · 1.25x')).toBeVisible();
  await page.getByRole('button', { name: '开始新的情景对话' }).click();
  await startCall(page);
  expect(server.world.dialogue.sessions[0]!.frames[0]).toMatchObject({ sessionContext: { voice: 'Alek' } });
});
