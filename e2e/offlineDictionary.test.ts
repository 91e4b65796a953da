import fs from 'node:fs';
import initSqlJs from 'sql.js';
import { expect, test } from './fixtures';
import { agreeAtFirstStart, startAndAgree } from './steps';

const NOTICE = '正在写入本地词典数据，完成后即可离线查词。';
const DICTIONARY_FILE = '**/mobile-dictionary-ru*.db';

test('the dictionary is written at the first start, and then works without the server', async ({
  page,
  server,
}) => {
  let deliver = () => {};
  const isDelivered = new Promise<void>((resolve) => (deliver = resolve));
  await page.route(DICTIONARY_FILE, async (route) => {
    await isDelivered;
    await route.continue();
  });
  await agreeAtFirstStart(page, '/dictionary-search');
  await expect(page.getByText(NOTICE)).toBeVisible();
  deliver();
  const field = page.getByRole('textbox', { name: '词库查询输入' });
  await expect(field).toBeVisible();

  await server.close();
  await page.route(DICTIONARY_FILE, (route) => route.abort());
  await page.reload();
  await field.fill('кни');
  await expect(page.getByRole('button', { name: /^книга/ })).toContainText('书');
  await field.fill('Молако');
  await expect(page.getByRole('button', { name: /^молоко/ })).toContainText('拼写修正 · Молако → молоко');
});

test('an update of the application brings its larger dictionary', async ({ page, server }) => {
  const { Database } = await initSqlJs();
  const smaller = new Database(fs.readFileSync('assets/dictionary/mobile-dictionary-ru.db'));
  smaller.exec(`delete from word_index where lemma = 'книга';
    update dictionary_index_meta set value = 'smaller' where key = 'dataVersion'`);
  const body = Buffer.from(smaller.export());
  await page.route(DICTIONARY_FILE, (route) => route.fulfill({ body }), { times: 1 });
  await startAndAgree(page, '/dictionary-search');

  await page.reload();
  await page.getByRole('textbox', { name: '词库查询输入' }).fill('книга');
  await expect(page.getByRole('button', { name: /^книга/ })).toBeVisible();
  expect(server.requests.filter(({ path }) => path.startsWith('/dictionary'))).toEqual([]);
});

test('without the dictionary the learner goes on, and the server looks words up', async ({
  page,
  server,
}) => {
  await page.route(DICTIONARY_FILE, (route) => route.abort());
  await agreeAtFirstStart(page, '/dictionary-search');
  await expect(page.getByRole('heading', { name: '本地词典加载失败' })).toBeVisible();
  await page.getByRole('button', { name: '重新加载' }).click();
  await page.getByRole('button', { name: '使用在线词典继续' }).click();
  await page.getByRole('textbox', { name: '词库查询输入' }).fill('книга');
  await expect(page.getByRole('button', { name: /^книга/ }).first()).toContainText('书');
  expect(server.requests.map(({ path }) => path)).toContainEqual(
    expect.stringContaining('/dictionary/grammarengine/search'),
  );
});
