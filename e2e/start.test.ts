import { expect, test, type Page } from './fixtures';
import { startAndAgree } from './steps';

const agreeButton = (page: Page) => page.getByRole('button', { name: '同意隐私政策和用户协议并继续' });
const tabs = (page: Page) => page.getByRole('button', { name: /^(首页|词书|做题|阅读|我的)$/ });

test('before agreeing, a visitor can read the terms and nothing leaves the device', async ({
  page,
  server,
  baseURL,
}) => {
  const outside: string[] = [];
  page.on('request', (request) => request.url().startsWith(baseURL!) || outside.push(request.url()));
  await page.clock.install();

  await page.goto('/');
  await expect(page.getByRole('heading', { name: '欢迎使用沐澜语舍' })).toBeVisible();
  await expect(page.getByRole('link')).toContainText([
    '隐私政策',
    '用户协议',
    '个人信息收集清单',
    '权限与第三方 SDK 清单',
  ]);

  await page.getByRole('link', { name: '隐私政策' }).click();
  const lastChapter = page.getByRole('heading', { name: /联系我们/ });
  await lastChapter.scrollIntoViewIfNeeded();
  await expect(lastChapter).toBeInViewport();
  await page.getByRole('button', { name: '关闭协议' }).click();
  await expect(lastChapter).toBeHidden();

  await page.getByRole('button', { name: '暂不同意' }).click();
  await expect(page.getByRole('alert')).toContainText('你已选择暂不同意');
  await page.clock.fastForward('10:00');
  await page.reload();
  await expect(agreeButton(page)).toBeVisible();

  expect(server.requests).toEqual([]);
  expect(outside).toEqual([]);
});

test('agreeing once opens the five tabs, now and at the next start', async ({ page, server }) => {
  await page.goto('/');
  // A static import would run the whole application before anyone has agreed to it.
  const runtime = page.waitForRequest(/ConsentedAppRuntime/);
  await agreeButton(page).click();
  await runtime;
  await expect(tabs(page)).toHaveText(['首页', '词书', '做题', '阅读', '我的']);
  await expect.poll(() => server.requests.map(({ path }) => path)).toContain('/health');

  await page.reload();
  await expect(tabs(page)).toHaveCount(5);
  await expect(agreeButton(page)).toBeHidden();
});

test('new terms ask again, and nothing is sent before they are agreed to', async ({
  page,
  context,
  server,
}) => {
  await page.addInitScript(() => {
    // What this visitor agrees to is stored as an older version of the privacy policy.
    const encrypt = crypto.subtle.encrypt.bind(crypto.subtle);
    crypto.subtle.encrypt = (algorithm, key, data) => {
      const text = new TextDecoder().decode(data);
      return encrypt(algorithm, key, new TextEncoder().encode(text.replace(/V\d+\.\d+/, 'V0.9')));
    };
  });
  await startAndAgree(page);
  await page.close();

  // The server's log may still gain a picture that the closed page had asked for.
  const nextStart = await context.newPage();
  const asked: string[] = [];
  nextStart.on('request', (request) => asked.push(request.url()));
  await nextStart.goto('/');
  await expect(agreeButton(nextStart)).toBeVisible();
  expect(asked.filter((url) => url.startsWith(server.apiBaseUrl))).toEqual([]);

  await agreeButton(nextStart).click();
  await expect.poll(() => asked).toContain(`${server.apiBaseUrl}/health`);
});

test('an agreement that cannot be stored opens nothing', async ({ page, server }) => {
  await page.goto('/');
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('The disk is full', 'QuotaExceededError');
    };
  });
  await agreeButton(page).click();
  await expect(page.getByRole('alert')).toHaveText('同意状态保存失败，请重试。未保存成功前不会连接网络。');
  await expect(agreeButton(page)).toBeEnabled();
  expect(server.requests).toEqual([]);
});
