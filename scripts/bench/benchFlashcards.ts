import type { Page } from '@playwright/test';
import { agreeToTerms, enterCode, openProfile, startAndAgree } from '../../e2e/steps';
import { SAMPLE_SIGN_IN_CODE } from '../../learning-server/learners';
import { printTable } from './figures';
import { withNewVisitor, withSites } from './sites';

const CARDS = 100;
const SLOWNESS = 4;
/** A frame lasts 17 ms. After more than this, at least one is missing. */
const LATE_AFTER_MS = 25;

/** A deck that is swiped through, beside one card that does nothing but follow the finger. */
export async function benchFlashcards(appFolder: string): Promise<void> {
  await withSites([appFolder], async (browser, app = '') => {
    const bare = await withNewVisitor(browser, app, async (page) => {
      await page.setContent(BARE_CARD);
      return swipe(page, async () => {});
    });
    const deck = await withNewVisitor(browser, app, async (page) => {
      await startAndAgree(page);
      await openProfile(page);
      await agreeToTerms(page);
      await enterCode(page, SAMPLE_SIGN_IN_CODE);
      await page.getByText('居民编号').waitFor();
      await page.goto(`/vocab-flashcard?collectionId=starter&groupIndex=1&groupSize=${CARDS}&groupStart=0`);
      await page.getByRole('button', { name: 'OK' }).click();
      return swipe(page, async (position) => {
        await page.getByLabel(`学习进度 ${position}/${CARDS}`, { exact: true }).waitFor();
        await page.locator('[aria-label="翻转闪卡"]:enabled').first().waitFor();
      });
    });
    printTable(`${CARDS} flashcards swiped in the browser, processor slowed ${SLOWNESS} times`, [
      ['', 'frames under the finger', 'late', 'longest'],
      ['bare card', ...describe(bare)],
      ['flashcards', ...describe(deck)],
    ]);
  });
}

const BARE_CARD = `
  <div id="card" style="width: 358px; height: 414px; background: green; will-change: transform; touch-action: none"></div>
  <script>
    addEventListener('pointermove', ({ clientX }) => {
      card.style.transform = 'translateX(' + (clientX - 110) + 'px)';
    });
  </script>`;

/** Notes how long each frame lasts while a finger is down. */
const WATCH_FRAMES = `
  var frames = [], isDown = false, former;
  for (const [type, down] of [['pointerdown', true], ['pointerup', false], ['pointercancel', false]])
    addEventListener(type, () => { isDown = down; former = undefined; }, true);
  requestAnimationFrame(function watch(time) {
    if (isDown && former) frames.push(time - former);
    former = isDown ? time : undefined;
    requestAnimationFrame(watch);
  });`;

async function swipe(page: Page, waitForCard: (position: number) => Promise<void>): Promise<number[]> {
  const client = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 350 }] });
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
  await page.evaluate(WATCH_FRAMES);
  for (let position = 1; position <= CARDS; position += 1) {
    await waitForCard(position);
    await touch('touchStart', 110);
    for (let x = 110; x <= 290; x += 8) await touch('touchMove', x);
    await touch('touchEnd');
  }
  return page.evaluate<number[]>('frames');
}

function describe(frames: number[]): string[] {
  const late = frames.filter((duration) => duration > LATE_AFTER_MS).length;
  return [String(frames.length), String(late), `${Math.round(Math.max(...frames))} ms`];
}
