import { expect, test, type Page } from './fixtures';
import { openModules } from './modules';
import {
  failAfterFirstPage,
  leaveAndReturn,
  openProfile,
  scriptDevice,
  scrollTo,
  signInAsNewLearner,
  startAndAgree,
} from './steps';
import type { LearningServer } from '../learning-server/server';

const findRequests = (server: LearningServer, method: string, path: string) =>
  server.requests.filter((request) => request.method === method && request.path.startsWith(path));

test('a learner changes the name and takes back what was optional', async ({ page, server }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  Object.assign(learner, { birthDate: '2001-02-28', gender: 'female', updatedAt: '2027-01-02' });
  await page.getByRole('button', { name: '编辑个人资料' }).click();
  await page.reload();

  const name = page.getByRole('textbox', { name: '用户名' });
  await expect(page.getByText('2001-02-28')).toBeVisible();
  await name.fill('   ');
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByRole('alert')).toHaveText('请输入用户名。');
  await expect(page.getByRole('alert')).toBeInViewport();
  expect(findRequests(server, 'PATCH', '/auth/me')).toEqual([]);

  await name.fill('  沈砚 ');
  await page.getByRole('button', { name: '清除出生日期' }).click();
  await page.getByRole('radio', { name: '不填写' }).click();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('个人资料已更新。')).toBeVisible();
  await openProfile(page);
  await expect(page.getByText('沈砚', { exact: true })).toBeVisible();
  const [update] = findRequests(server, 'PATCH', '/auth/me');
  expect(update?.body).toEqual({ displayName: '沈砚', birthDate: null, gender: null });
});

test('what another phone saves meanwhile changes only what nobody has touched', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '编辑个人资料' }).click();
  const name = page.getByRole('textbox', { name: '用户名' });
  await name.fill('沈砚');
  Object.assign(learner, { displayName: '别的名字', birthDate: '2001-02-28', updatedAt: '2027-01-02' });
  await leaveAndReturn(page);
  await expect(page.getByText('2001-02-28')).toBeVisible();
  await expect(name).toHaveValue('沈砚');

  // The page doesn't know yet.
  learner.gender = 'female';
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('个人资料已更新。')).toBeVisible();
  expect(learner).toMatchObject({ displayName: '沈砚', birthDate: '2001-02-28', gender: 'female' });
});

test('a learner who leaves while the profile is being saved is led no further back', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '编辑个人资料' }).click();
  const letAnswer = server.hold({ method: 'PATCH', path: '/auth/me' });
  await page.getByRole('textbox', { name: '用户名' }).fill('沈砚');
  await page.getByRole('button', { name: '保存' }).click();
  await expect.poll(() => findRequests(server, 'PATCH', '/auth/me').length).toBe(1);

  await page.goBack();
  await expect(page).toHaveURL('/profile');
  letAnswer();
  await expect(page.getByText('个人资料已更新。')).toBeVisible();
  await expect(page.getByText('个人资料已更新。')).toBeHidden();
  await expect(page).toHaveURL('/profile');
});

test('a legal document is asked for only if there may be one, and again after a failure', async ({
  page,
  server,
}) => {
  await startAndAgree(page, '/legal-document?slug=nope');
  await expect(page.getByText('协议文档不存在。')).toBeVisible();
  expect(findRequests(server, 'GET', '/legal-documents')).toEqual([]);

  const letAnswer = server.force(
    { path: /^\/legal-documents/ },
    { kind: 'answer', status: 404, body: { message: 'not for the eyes of learners' } },
  );
  await page.goto('/legal-document?slug=children-privacy');
  await expect(page.getByText('文档加载失败，请检查网络后重试。')).toBeVisible();
  await expect(page.getByText('协议文档加载失败，请稍后重试。')).toBeVisible();
  letAnswer();
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.getByRole('heading', { name: '沐澜语舍儿童个人信息保护规则' })).toBeVisible();
});

test('a deleted account leaves nothing on the device, and other accounts lose nothing', async ({
  page,
  server,
}) => {
  const device = { wechatAuth: { status: 'authorized' as const, code: '' } };
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const filesOf = (userId: string) =>
    ['follow-reading', 'photo-solver-history', 'ai-dubbing'].map(
      (folder) => `file:///documents/${folder}/${userId}/record.bin`,
    );
  await saveFiles(page, [...filesOf(learner.id), ...filesOf('another')]);

  device.wechatAuth.code = `wechat-${learner.businessUserId}`;
  await scriptDevice(page, device);
  await page.goto('/account-delete');
  const deleteButton = page.getByRole('button', { name: '永久删除账号' });
  await page.getByRole('checkbox', { name: '确认删除后数据无法恢复' }).click();
  await page.getByRole('button', { name: '微信授权' }).click();
  await expect(page.getByText('已重新授权')).toBeVisible();
  await expect(deleteButton).toBeDisabled();
  await page.getByRole('checkbox', { name: '确认自愿放弃剩余账号权益' }).click();
  await deleteButton.click();
  await page.getByRole('button', { name: '确认永久删除' }).click();

  await expect(page.getByRole('alertdialog', { name: '账号已删除' })).toBeVisible();
  await page.getByRole('button', { name: '知道了' }).click();
  await expect(page.getByRole('heading', { name: '账号登录' })).toBeVisible();
  expect(server.world.learners.findByNumber(learner.businessUserId)).toBeUndefined();
  expect(await findFiles(page, [...filesOf(learner.id), ...filesOf('another')])).toEqual(filesOf('another'));
});

test('an authorisation of another account, or a cancelled one, deletes nothing', async ({ page, server }) => {
  const { learner: friend } = server.world.learners.add();
  const code = `wechat-${friend.businessUserId}`;
  await scriptDevice(page, {
    wechatAuth: { status: 'authorized', code },
    appleAuth: { status: 'cancelled' },
  });
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  learner.linkedAuthProviders.push('apple');
  await page.goto('/account-delete');
  await page.getByRole('checkbox', { name: '确认删除后数据无法恢复' }).click();
  await page.getByRole('checkbox', { name: '确认自愿放弃剩余账号权益' }).click();

  await page.getByRole('button', { name: '微信授权' }).click();
  await expect(page.getByRole('alert')).toHaveText('授权账号与当前账号不一致。');
  await page.getByRole('button', { name: 'Apple 授权' }).click();
  await expect(page.getByRole('alert')).toBeHidden();
  await expect(page.getByRole('button', { name: '永久删除账号' })).toBeDisabled();
});

test('invited users come page by page, and a page that failed is asked for again', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  server.world.account.invitations.recordMany(learner, 45);
  const askedCursors = () =>
    findRequests(server, 'GET', '/auth/invitations').map(
      ({ path }) => new URLSearchParams(path.split('?')[1]).get('cursor') ?? 'none',
    );
  const letAnswer = failAfterFirstPage(server, '/auth/invitations', 401);

  await page.getByRole('button', { name: '邀请用户' }).click();
  await expect(page.getByText('居民编号 200001')).toBeVisible();
  await scrollTo(page, '加载更多失败');
  await expect(page.getByText('居民编号 200020')).toBeVisible();
  letAnswer();
  await page.getByRole('button', { name: '重试' }).click();
  await scrollTo(page, '已显示全部邀请用户');
  await expect(page.getByText('居民编号 200045')).toBeVisible();
  expect(askedCursors()).toEqual(['none', '200020', '200020', '200020', '200040']);
});

test('invited users are shown to learners, and everybody else is told to sign in', async ({
  page,
  server,
}) => {
  await startAndAgree(page, '/invited-users');
  await expect(page.getByText('登录后查看邀请用户')).toBeVisible();
  await page.getByRole('button', { name: '去登录' }).click();

  server.force({ path: '/auth/invitations' }, { kind: 'answer', status: 401 });
  await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '邀请用户' }).click();
  await expect(page.getByRole('heading', { name: '登录已失效' })).toBeVisible();
  await expect(page.getByRole('button', { name: '去登录' })).toBeVisible();
});

test('customer service opens its own page where WeChat can’t', async ({ page }) => {
  await startAndAgree(page, '/profile');
  await page.getByRole('button', { name: '微信客服' }).click();
  await expect(page).toHaveURL('/wechat-customer-service');
  await page.getByRole('button', { name: '重新打开微信客服' }).click();
  await expect(page.getByText('当前版本暂时无法直接打开微信')).toBeVisible();
});

async function saveFiles(page: Page, uris: string[]) {
  await openModules(page);
  await page.evaluate(async (files) => {
    for (const uri of files) {
      await modules.makeDirectory(uri.replace(/[^/]+$/, ''), { intermediates: true });
      await modules.writeFileAsBase64(uri, 'AP8B');
    }
  }, uris);
}

async function findFiles(page: Page, uris: string[]): Promise<string[]> {
  await openModules(page);
  return page.evaluate(async (files) => {
    const infos = await Promise.all(files.map((uri) => modules.getFileInfo(uri)));
    return files.filter((_uri, place) => infos[place]?.exists);
  }, uris);
}
