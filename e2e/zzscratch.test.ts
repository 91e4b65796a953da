/*
 * Clicks through vocabulary cards while the requests that save learned words fail in turn, and
 * expects the dialog that ends the lesson to appear all the same. One route handler makes the
 * faults: n chooses them and seen counts the POSTs. The last part lifts n past the fault limit,
 * puts a hold on the server's path and leaves the lesson with two cards just clicked.
 */
import { expect, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';
test.setTimeout(170_000);
test('chaos', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  let n = 0; let seen = 0;
  await page.route(/progress\/learned/, async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    seen += 1;
    // The first seven POSTs get kinds 0 to 6: aborted, answer lost, status 500, 1.5 s late, then
    // three that pass. The limit below reads n after the increment, so the 41st POST is the first
    // that can't fail.
    const kind = n++ % 7;
    if (n > 40) return route.continue();
    if (kind === 0) return route.abort();
    // The server handles this one and only the answer is lost, so a repeat brings it marks that it
    // has seen before.
    if (kind === 1) { await route.fetch(); return route.abort(); }
    if (kind === 2) return route.fulfill({ status: 500, body: '{}', headers: { 'access-control-allow-origin': '*' } });
    if (kind === 3) { await new Promise((r) => setTimeout(r, 1500)); return route.continue(); }
    return route.continue();
  });
  await restartAt(page, '/vocab-traditional?collectionId=family&groupIndex=1&groupSize=10&groupStart=0');
  const cards = page.getByRole('button', { name: '点击查看词义' });
  for (let i = 0; i < 10; i++) { await cards.first().click(); await page.waitForTimeout(150); }
  await page.waitForTimeout(1500);
  await page.screenshot({ path: 'dist/look/c1.png' });
  console.log('server', server.world.wordbooks.learnedOf(learner).size, 'requests', seen);
  const offer = page.getByRole('dialog', { name: '当前课已完成' });
  // isVisible answers at once, so the loop does the waiting: up to 20 rounds with 700 ms between
  // them.
  for (let i = 0; i < 20 && !(await offer.isVisible()); i++) {
    const retry = page.getByRole('button', { name: '重试' });
    if (await retry.isVisible()) await retry.click({ timeout: 2000 }).catch(() => {});
    await page.waitForTimeout(700);
    console.log('server', server.world.wordbooks.learnedOf(learner).size, await page.getByLabel(/^学习进度 /).first().getAttribute('aria-label').catch(() => ''), 'requests', seen);
  }
  await page.screenshot({ path: 'dist/look/c2.png' });
  expect(await offer.isVisible()).toBe(true);
  console.log('stored', await page.evaluate(() => Object.keys(localStorage).filter((k) => k.includes('unsent')).length));

  // somebody else signs in while marks wait
  n = 100;
  await restartAt(page, '/vocab-traditional?collectionId=family&groupIndex=2&groupSize=3&groupStart=10');
  const letGo = server.hold({ path: '/dictionary/study/progress/learned' });
  await cards.first().click(); await cards.first().click();
  await page.getByRole('button', { name: '返回' }).click();
  await page.getByRole('button', { name: '我的', exact: true }).click();
  await page.waitForTimeout(500);
  await page.screenshot({ path: 'dist/look/c3.png' });
  letGo();
});
