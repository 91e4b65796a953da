import type { LearningServer } from '../learning-server/server';
import { expect, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const countRequests = (server: LearningServer, path: string) =>
  server.requests.filter((request) => request.path.split('?')[0] === path).length;

test('while the server is ill, questions to it wait without complaint; then they are sent', async ({
  page,
  server,
}) => {
  await page.clock.install();
  const isWell = server.force({ path: /./ }, { kind: 'answer', status: 500 });
  await startAndAgree(page, '/announcements');
  for (const probes of [2, 3]) {
    await page.clock.fastForward(15_000);
    await expect.poll(() => countRequests(server, '/health')).toBe(probes);
  }
  expect(countRequests(server, '/announcements')).toBe(0);
  await expect(page.getByRole('alert')).toBeHidden();
  await expect(page.getByText('恢复连接后会自动继续。')).toBeVisible();

  isWell();
  await page.clock.fastForward(15_000);
  await expect(page.getByText('没有网，也能查词')).toBeVisible();
});

for (const kind of ['drop', 'hang'] as const) {
  test(`a page waits for its own answer, not for a health probe that meets a ${kind}`, async ({
    page,
    server,
  }) => {
    await page.clock.install();
    server.force({ path: '/health' }, { kind });
    await startAndAgree(page, '/announcements');
    await expect(page.getByText('没有网，也能查词')).toBeVisible();

    await page.clock.fastForward(60_000);
    await page.getByText('没有网，也能查词').click();
    await expect(page.getByText('暂时连不上服务器')).toBeHidden();
    await expect(page.getByRole('heading', { name: '没有网，也能查词' })).toBeVisible();
  });
}

test('a firewall’s refusal costs nobody the session or the text; the server’s own ends the session', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/translation');
  const field = page.getByPlaceholder('在此输入或粘贴文本...');
  await field.fill('Где мой чай?');
  const refuse = (headers: Record<string, string>, body: unknown) =>
    server.force({ path: '/translation/translate' }, { kind: 'answer', status: 403, headers, body });

  refuse({ 'Content-Type': 'text/html' }, '<h1>Blocked</h1>');
  await page.getByRole('button', { name: '翻译', exact: true }).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(field).toHaveValue('Где мой чай?');

  refuse({}, { message: '账号已在其他设备登录。' });
  await page.getByRole('button', { name: '翻译', exact: true }).click();
  await expect(page.getByRole('alertdialog', { name: '需要重新登录' })).toContainText(
    '账号已在其他设备登录。',
  );
});

test('a failed question is asked once more, then one toast says why', async ({ page, server }) => {
  const body = { message: '公告栏正在刷漆。' };
  server.force({ path: '/announcements' }, { kind: 'answer', status: 500, body });
  await startAndAgree(page, '/announcements');
  await expect(page.getByRole('alert').filter({ hasText: body.message })).toHaveCount(1);
  expect(countRequests(server, '/announcements')).toBe(2);
});

test('a page that was opened in a short outage goes on by itself', async ({ page, server }) => {
  await page.clock.install();
  await startAndAgree(page);
  const isBack = server.force({ path: '/announcements' }, { kind: 'answer', status: 502 });
  await restartAt(page, '/announcements');
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible();
  isBack();
  await page.clock.fastForward(15_000);
  await expect(page.getByText('没有网，也能查词')).toBeVisible();
});

test('a search whose connection broke goes on by itself', async ({ page }) => {
  await page.clock.install();
  await startAndAgree(page, '/dictionary-search');
  await page.route(/grammarengine\/search/, (route) => route.abort(), { times: 1 });
  await page.getByRole('textbox', { name: '词库查询输入' }).fill('в конце концов');
  await expect(page.getByText('API 查询失败')).toBeVisible();
  await page.clock.fastForward(15_000);
  await expect(page.getByRole('button', { name: '查看短语 в конце концов' })).toBeVisible();
});

test('a second tab says why it waits, and goes on once the first has closed', async ({ page, context }) => {
  await startAndAgree(page);
  const second = await context.newPage();
  await second.goto('/');
  const notice = second.getByRole('heading', { name: '沐澜语舍已在另一个标签页打开' });
  await expect(notice).toBeVisible();

  await page.close();
  await expect(notice).toBeHidden();
  await expect(second.getByRole('button', { name: '首页' })).toBeVisible();
});
