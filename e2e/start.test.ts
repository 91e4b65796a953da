import { expect, test } from './fixtures';

test('the application opens', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByText('这个功能还没有开放').first()).toBeVisible();
});
