import { expect, test, type Page } from './fixtures';
import {
  agreeToTerms,
  enterCode,
  loseNextAnswer,
  openProfile,
  scriptDevice,
  signInAsNewLearner,
  startAndAgree,
} from './steps';
import type { LearningServer } from '../learning-server/server';

const signInCard = (page: Page) => page.getByRole('heading', { name: '账号登录' });
const codeSignIns = ({ requests }: LearningServer) =>
  requests.filter(({ path }) => path === '/auth/internal-code/login');
const signOut = async (page: Page) => {
  await page.getByRole('button', { name: '退出登录' }).click();
  // An impatient second press must not open what the menu has below the dialog.
  await page.getByRole('button', { name: '确认' }).dblclick();
};
const refuseConnections = (server: LearningServer) => server.force({ path: /./ }, { kind: 'drop' });

test('a guest who opens what needs a learner is led to the sign-in card', async ({ page }) => {
  await startAndAgree(page, '/vocab-flashcard?groupId=1');
  await expect(page).toHaveURL('/profile');
  await expect(signInCard(page)).toBeVisible();

  await page.getByRole('button', { name: '阅读' }).click();
  await expect(page).toHaveURL('/reading');
  await page.getByRole('button', { name: '做题' }).click();
  await expect(page).toHaveURL('/profile');
});

test('the browser’s way back leads a guest from the sign-in card to the tab below', async ({ page }) => {
  await startAndAgree(page);
  await page.getByRole('button', { name: '语法宝典' }).click();
  await page.getByRole('button', { name: '练习' }).first().click();
  await expect(signInCard(page)).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL('/');
});

test('16 characters sign in alone, once the terms are agreed to', async ({ page, server }) => {
  const { learner, code } = server.world.learners.add({ displayName: '沈砚' });
  await startAndAgree(page, '/profile');
  await enterCode(page, ` ${code.slice(0, 15)}`);
  // Pasted over it, with the blanks that copying has brought along.
  await page.getByRole('textbox').selectText();
  await page.keyboard.insertText(` ${code} `);
  await expect(page.getByRole('alert')).toHaveText('请先勾选同意隐私政策和用户协议。');
  expect(codeSignIns(server)).toEqual([]);

  await agreeToTerms(page);
  await expect(page.getByText('沈砚')).toBeVisible();
  await expect(page.getByText(`居民编号 ${learner.businessUserId}`)).toBeVisible();
  expect(codeSignIns(server)).toHaveLength(1);
});

test('a code that could not be checked is tried again with the return key, as the same attempt', async ({
  page,
  server,
}) => {
  const { learner, code } = server.world.learners.add();
  await startAndAgree(page, '/profile');
  await agreeToTerms(page);
  await loseNextAnswer(page, '/auth/internal-code/login');
  await enterCode(page, code);
  await expect(page.getByRole('alert')).toHaveText('邀请码暂时无法验证，请稍后再试。');

  await page.getByRole('textbox', { name: '邀请码' }).press('Enter');
  await expect(page.getByText(`居民编号 ${learner.businessUserId}`)).toBeVisible();
  const [first, second] = codeSignIns(server).map(({ body }) => body as { idempotencyKey: string });
  expect(second?.idempotencyKey).toBe(first?.idempotencyKey);
});

test('who signs in after a learner whose answer was lost gets an account of their own', async ({
  page,
  server,
}) => {
  const anna = server.world.learners.add();
  const boris = server.world.learners.add();
  await startAndAgree(page, '/profile');
  await agreeToTerms(page);
  await loseNextAnswer(page, '/auth/internal-code/login');
  await enterCode(page, anna.code);
  await expect(page.getByRole('alert')).toBeVisible();

  await page.getByRole('textbox', { name: '邀请码' }).press('Backspace');
  await expect(page.getByRole('alert')).toBeHidden();
  await enterCode(page, boris.code);
  await expect(page.getByText(`居民编号 ${boris.learner.businessUserId}`)).toBeVisible();
});

test('a learner stays signed in over restarts, even offline, until the server ends the session', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const residentNumber = page.getByText(`居民编号 ${learner.businessUserId}`);

  server.requests.length = 0;
  await page.reload();
  await expect(residentNumber).toBeVisible();
  await expect
    .poll(() => server.requests.find(({ path }) => path === '/auth/me')?.headers.authorization)
    .toMatch(/^Bearer ./);

  const reachable = refuseConnections(server);
  await page.reload();
  await expect(residentNumber).toBeVisible();
  reachable();

  server.world.learners.endSessions(learner.id);
  await page.reload();
  await expect(signInCard(page)).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('a session that several screens find ended leads back to the sign-in card with one alert', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  // The home's announcements and the bell ask anew for whoever signs in.
  const body = { message: '账号已在另一台设备登录。' };
  server.force({ path: /^\/announcements/ }, { kind: 'answer', status: 403, body });
  const { code } = server.world.learners.add();
  await openProfile(page);
  await agreeToTerms(page);
  await enterCode(page, code);

  const alert = page.getByRole('alertdialog', { name: '需要重新登录' });
  await expect(alert).toContainText('账号已在另一台设备登录。');
  await alert.getByRole('button', { name: '去登录' }).click();
  await expect(alert).toBeHidden();
  await expect(page).toHaveURL('/profile');
  await expect(signInCard(page)).toBeVisible();
  const refused = server.requests.filter(
    ({ path, headers }) => path.startsWith('/announcements') && headers.authorization,
  );
  expect(refused.length).toBeGreaterThan(1);
});

test('a late refusal of an old session leaves the new one alone', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const release = server.hold({ path: '/auth/me' }, 1);
  const lateAnswer = page.waitForResponse((response) => response.status() === 401);
  await page.getByRole('button', { name: '首页' }).click();
  await openProfile(page);

  await signOut(page);
  const newLearner = await signInAsNewLearner(page, server);
  release();
  await (await lateAnswer).finished();
  await page.reload();
  await expect(page.getByText(`居民编号 ${newLearner.businessUserId}`)).toBeVisible();
});

test('signing out asks first and works without the server', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  refuseConnections(server);

  await page.getByRole('button', { name: '退出登录' }).click();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(page.getByRole('button', { name: '退出登录' })).toBeVisible();

  await signOut(page);
  await expect(signInCard(page)).toBeVisible();
  await expect(page.getByRole('textbox')).toHaveValue('');
  await expect(page.getByRole('checkbox')).not.toBeChecked();
  await page.reload();
  await expect(signInCard(page)).toBeVisible();
});

test.describe('on a phone', () => {
  test('WeChat signs in, with the friend’s number as invitation', async ({ page, server }) => {
    const { learner: friend } = server.world.learners.add();
    await scriptDevice(page, {
      operatingSystem: 'android',
      wechatAuth: { status: 'authorized', code: 'wechat-newcomer' },
    });
    await startAndAgree(page, '/profile');
    await enterCode(page, `${friend.businessUserId} `);
    await agreeToTerms(page);
    await page.getByRole('button', { name: '微信快捷登录' }).click();
    await expect(page.getByText('居民编号')).toBeVisible();
    expect(server.world.account.invitations.list(friend, undefined, 20).items).toHaveLength(1);

    // The invitation was theirs alone.
    await signOut(page);
    await expect(page.getByRole('textbox', { name: '邀请码' })).toHaveValue('');
  });

  test('a build without WeChat says so', async ({ page }) => {
    await scriptDevice(page, { operatingSystem: 'android' });
    await startAndAgree(page, '/profile');
    await agreeToTerms(page);
    await page.getByRole('button', { name: '微信快捷登录' }).click();
    await expect(page.getByRole('alert')).toHaveText('当前设备不支持微信登录。');
  });
});
