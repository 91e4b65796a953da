import { expect, test } from './fixtures';
import { agreeAtFirstStart, startAndAgree } from './steps';

test('maintenance met on any call covers the screen; once over, the screen loads', async ({
  page,
  server,
}) => {
  await startAndAgree(page, '/announcements');
  await expect(page.getByRole('button', { name: '没有网，也能查词' })).toBeVisible();

  server.world.system.startMaintenance('我们正在升级词典，预计今天 18:00 恢复。');
  await page.getByRole('button', { name: '没有网，也能查词' }).click();
  const notice = page.getByRole('dialog', { name: '系统维护中' });
  await expect(notice).toContainText('我们正在升级词典，预计今天 18:00 恢复。');
  await page.keyboard.press('Escape');
  // The cache's second try brings the status once more, which would take the place of what follows.
  const askedForText = () => server.requests.filter(({ path }) => path.startsWith('/announcements/'));
  await expect.poll(askedForText).toHaveLength(2);

  const reachable = server.force({ path: '/system-maintenance/status' }, { kind: 'drop' });
  await notice.getByRole('button', { name: '重新检测' }).click();
  await expect(notice.getByRole('alert')).toHaveText('当前无法检测维护状态，请检查网络后重试。');
  reachable();

  server.world.system.endMaintenance();
  await notice.getByRole('button', { name: '重新检测' }).click();
  await expect(notice).toBeHidden();
  await expect(page.getByRole('heading', { name: '没有网，也能查词' })).toBeVisible();
});

test('a new version can be put off until the next start, unless it is required', async ({ page, server }) => {
  server.world.system.releaseVersion('99.0.0');
  await agreeAtFirstStart(page);
  const offer = page.getByRole('dialog', { name: 'App 版本更新' });
  await offer.getByRole('button', { name: '稍后更新' }).click();
  await expect(offer).toBeHidden();

  server.world.system.releaseVersion('99.0.0', { forceUpdate: true });
  await page.reload();
  await expect(offer).toContainText('更新后才能继续使用。');
  await expect(offer.getByRole('button')).toHaveText(['立即更新']);
  await page.keyboard.press('Escape');
  await expect(offer).toBeVisible();
});

test('a new version that maintenance kept from being known is offered after its end', async ({
  page,
  server,
}) => {
  server.world.system.releaseVersion('99.0.0');
  server.world.system.startMaintenance('18:00 恢复。');
  await agreeAtFirstStart(page);
  const notice = page.getByRole('dialog', { name: '系统维护中' });
  await expect(notice).toBeVisible();
  server.world.system.endMaintenance();
  await notice.getByRole('button', { name: '重新检测' }).click();
  await expect(page.getByRole('dialog', { name: 'App 版本更新' })).toBeVisible();
});
