import { expect, test, type Page } from './fixtures';
import { signInAsNewLearner, startAndAgree } from './steps';

/** By the grip at its upper edge, as far as the lower edge of the screen. */
async function dragDown(page: Page) {
  const closeButton = await page.getByRole('button', { name: '关闭' }).boundingBox();
  const grip = closeButton!.y - 10;
  await page.mouse.move(195, grip);
  await page.mouse.down();
  await page.mouse.move(195, 830, { steps: 12 });
  await page.mouse.up();
}

test('a sheet closes by its button, a drag, Escape and a press outside, and opens again', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.goto('/dictionary-detail?q=книга');
  const opener = page.getByRole('button', { name: '的词条问题' });
  const sheet = page.getByRole('dialog');

  for (const close of [
    () => sheet.getByRole('button', { name: '关闭' }).click(),
    () => dragDown(page),
    () => page.keyboard.press('Escape'),
    () => page.mouse.click(195, 60),
  ]) {
    await opener.click();
    await expect(sheet.getByRole('textbox')).toBeInViewport();
    await close();
    await expect(sheet).toBeHidden();
    await expect(opener).toBeFocused();
  }
});

test('the browser’s way back closes a dialog first, and then leaves the page', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '退出登录' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toBeVisible();

  // It ends when a page has come, and none does.
  void page.goBack().catch(() => {});
  await expect(dialog).toBeHidden();
  await expect(page).toHaveURL(/\/profile$/);
  await page.goBack();
  await expect(page).toHaveURL(/\/$/);
});
