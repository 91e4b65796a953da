import { expect, type Page } from '@playwright/test';
import type { Learner } from '../learning-server/learners';
import type { LearningServer } from '../learning-server/server';
import type { ScriptedDevice } from '../src/platform/scriptedDevice';

/** Opens the application for the first time, agrees to its terms and waits for the screen. */
export async function startAndAgree(page: Page, path = '/'): Promise<void> {
  await agreeAtFirstStart(page, path);
  await waitForScreen(page);
}

/** For starts at which something else comes before the screen. */
export async function agreeAtFirstStart(page: Page, path = '/'): Promise<void> {
  await page.goto(path);
  await page.getByRole('button', { name: '同意隐私政策和用户协议并继续' }).click();
}

/** Starts the application anew at an address, as a reload or a link does. */
export async function restartAt(page: Page, path: string): Promise<void> {
  await page.goto(path);
  await waitForScreen(page);
}

/** A tab or a screen above the tabs. */
async function waitForScreen(page: Page): Promise<void> {
  await page
    .getByRole('button', { name: /^(首页|返回)$/ })
    .first()
    .waitFor();
}

/** Signs in with a code of this test's own, through the profile tab, and stays there. */
export async function signInAsNewLearner(page: Page, { world }: LearningServer): Promise<Learner> {
  const { learner, code } = world.learners.add();
  await openProfile(page);
  await agreeToTerms(page);
  await enterCode(page, code);
  await page.getByText(`居民编号 ${learner.businessUserId}`).waitFor();
  return learner;
}

export async function openProfile(page: Page): Promise<void> {
  await page.getByRole('button', { name: '我的', exact: true }).click();
}

export async function agreeToTerms(page: Page): Promise<void> {
  await page.getByRole('checkbox', { name: '同意隐私政策和用户协议' }).check();
}

/** Sixteen characters sign in alone, without a button. */
export async function enterCode(page: Page, code: string): Promise<void> {
  await page.getByRole('textbox', { name: '邀请码' }).fill(code);
}

/** The one with exactly this name. */
export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** Gives the page a phone's services, with the answers that they will give. Call it before the start. */
export async function scriptDevice(page: Page, device: ScriptedDevice): Promise<void> {
  await page.addInitScript((scripted) => {
    globalThis.scriptedDevice = scripted;
  }, device);
}

/** Turns the wheel over the list until the text comes into sight. */
export async function scrollTo(page: Page, text: string): Promise<void> {
  await page.mouse.move(195, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 900);
    await expect(page.getByText(text)).toBeInViewport({ timeout: 200 });
  }).toPass();
}

/** The server carries the next such call out, and its answer never arrives. */
export async function loseNextAnswer(page: Page, path: string): Promise<void> {
  await page.route(
    `**${path}`,
    async (route) => {
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
}

/** Refuses all pages of a list but the first. Returns what lets them through again. */
export function failAfterFirstPage(server: LearningServer, path: string, status: number): () => void {
  const letAnswer = server.force({ path }, { kind: 'answer', status });
  server.force({ path }, { kind: 'late', delayMs: 0 }, 1);
  return letAnswer;
}

/** The learner looks at another application and comes back. */
export async function leaveAndReturn(page: Page): Promise<void> {
  await page.evaluate(() => {
    for (const visibilityState of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: visibilityState });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });
}

/** Of the sheet in which sentences are read aloud. */
export const microphone = (page: Page) => page.getByRole('button', { name: '按住录制跟读语音，松开发送' });

/** Takes hold of the microphone, and waits until it is open. */
export async function holdMicrophone(page: Page): Promise<void> {
  await expect(microphone(page)).toBeEnabled();
  // On a busy machine the sheet still slides in: the microphone moves away from under the pointer.
  await expect(async () => {
    await page.mouse.up();
    await microphone(page).hover();
    await page.mouse.down();
    await expect(page.getByText('正在听…')).toBeVisible({ timeout: 5_000 });
  }).toPass();
}

/** Reads the beginning of a recording into the microphone, or hums, and lets go of it. */
export async function readAloud(page: Page, seconds: number, recordingUrl?: string): Promise<void> {
  const voice = await page.evaluateHandle(async (url) => {
    const context = new AudioContext();
    const recording = url && (await context.decodeAudioData(await (await fetch(url)).arrayBuffer()));
    const heard = { context, recording, room: context.createMediaStreamDestination() };
    navigator.mediaDevices.getUserMedia = async () => {
      heard.room = context.createMediaStreamDestination();
      return heard.room.stream;
    };
    return heard;
  }, recordingUrl);
  await holdMicrophone(page);
  // By the clock of the sound itself: a busy machine hears less than the time that goes by.
  await voice.evaluate(({ context, recording, room }, length) => {
    const speaker = recording
      ? new AudioBufferSourceNode(context, { buffer: recording })
      : new OscillatorNode(context);
    speaker.connect(room);
    speaker.start();
    speaker.stop(context.currentTime + length);
    return new Promise((resolve) => speaker.addEventListener('ended', resolve));
  }, seconds);
  await page.mouse.up();
}
