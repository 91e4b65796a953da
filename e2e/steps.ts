import type { Page } from '@playwright/test';
import type { LearningServer } from '../learning-server/server';

/** Opens the application for the first time and agrees to its terms. */
export async function startAndAgree(page: Page, path = '/'): Promise<void> {
  await page.goto(path);
  await page.getByRole('button', { name: '同意隐私政策和用户协议并继续' }).click();
  await page
    .getByRole('button', { name: '首页' })
    .or(page.getByRole('button', { name: '返回' }))
    .first()
    .waitFor();
}

/** Signs a new learner in with a code, through the profile tab. */
export async function signIn(page: Page, server: LearningServer): Promise<void> {
  const { code } = server.world.learners.add();
  await page.getByRole('button', { name: '我的' }).click();
  await page.getByRole('checkbox').click();
  await page.getByRole('textbox').fill(code);
}
