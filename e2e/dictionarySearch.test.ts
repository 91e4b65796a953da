import type { LearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { startAndAgree } from './steps';

const field = (page: Page) => page.getByRole('textbox', { name: '词库查询输入' });
const lookUp = (page: Page, text: string) => field(page).fill(text);
const result = (page: Page, text: string | RegExp) => page.getByRole('button', { name: text });

/** What the server was asked to search for, as "mode: text". */
const getSearches = (server: LearningServer) =>
  server.requests
    .map(({ path }) => new URL(path, 'http://server'))
    .filter(({ pathname }) => pathname === '/dictionary/grammarengine/search')
    .map(({ searchParams }) => `${searchParams.get('mode')}: ${searchParams.get('q')}`);

test.beforeEach(({ page }) => startAndAgree(page, '/dictionary-search'));

test('the device answers first, and asks the server only for what it doesn’t know', async ({
  page,
  server,
}) => {
  await lookUp(page, 'книга');
  await expect(result(page, /^книга/)).toContainText('书');
  expect(getSearches(server)).toEqual([]);

  await lookUp(page, 'Молако');
  await expect(result(page, /^молоко/)).toContainText('拼写修正 · Молако → молоко');
  await lookUp(page, 'мне');
  await expect(result(page, /^(я|мнение)/)).toHaveText([/^я.*词形 · мне · 我/, /^мнение/]);

  await lookUp(page, 'в конце концов');
  await expect(result(page, '查看短语 в конце концов')).toBeVisible();
  await lookUp(page, 'Скажите, пожалуйста');
  await expect(result(page, '查看短语 скажите, пожалуйста')).toBeVisible();
  await lookUp(page, 'щщщщ');
  await expect(page.getByText('词典暂未收录')).toBeVisible();
  expect(getSearches(server)).toEqual([
    'word: Молако',
    'word: мне',
    'phrase: в конце концов',
    'null: Скажите, пожалуйста',
    'word: щщщщ',
  ]);

  await page.getByRole('button', { name: '大БКРС查询' }).click();
  await expect(page.frameLocator('iframe').getByRole('heading')).toHaveText('щщщщ');
});

test('a Chinese word leads to its Russian words', async ({ page }) => {
  await lookUp(page, '书');
  const candidates = page.getByRole('button', { name: /^查看中文反查/ });
  await expect(candidates.nth(1)).toBeVisible();
  await expect(candidates.first()).toHaveText('书');
  await candidates.first().click();
  await expect(page.getByText('1.')).toBeVisible();
  await page.getByRole('link', { name: '查看单词 книга' }).click();
  await expect(page).toHaveURL(/\/dictionary-detail\?q=%D0%BA%D0%BD%D0%B8%D0%B3%D0%B0/);
});

test('the keyboard’s search key repeats a search that the server has failed', async ({ page, server }) => {
  const letAnswer = server.force(
    { path: '/dictionary/grammarengine/search' },
    { kind: 'answer', status: 500 },
  );
  await lookUp(page, 'в конце концов');
  await expect(page.getByText('API 查询失败')).toBeVisible();
  letAnswer();
  await field(page).press('Enter');
  await expect(result(page, '查看短语 в конце концов')).toBeVisible();
});

test('what is no look-up is not searched for', async ({ page, server }) => {
  await lookUp(page, '一二三四五六七八九');
  await expect(page.getByRole('button', { name: '试试中俄翻译' })).toBeVisible();
  await lookUp(page, 'кот cat');
  await expect(page.getByText('暂不支持这种输入')).toBeVisible();
  expect(getSearches(server)).toEqual([]);
});

test('what was opened is there next time, the newest first', async ({ page }) => {
  for (const word of ['молоко', 'книга', 'молоко']) {
    await lookUp(page, word);
    await result(page, new RegExp(`^${word}`))
      .first()
      .click();
    await expect(page).toHaveURL(/\/dictionary-detail/);
    await page.goBack();
  }
  await page.goto('/dictionary-search');
  await expect(result(page, /^(молоко|книга)/)).toHaveText([/^молоко/, /^книга/]);
  await result(page, /^книга/).click();
  await expect(page).toHaveURL(/\/dictionary-detail\?.*q=%D0%BA%D0%BD%D0%B8%D0%B3%D0%B0/);

  await page.goBack();
  await expect(result(page, /^молоко/)).toBeVisible();
});

test('no frame shows the answer to an earlier text, and no letter is lost', async ({ page, server }) => {
  server.force({ path: '/dictionary/grammarengine/search' }, { kind: 'late', delayMs: 700 });
  const frames = await page.evaluateHandle(() => {
    const seen: { typed: string; shown: string }[] = [];
    const look = () => {
      const typed = document.querySelector('input')?.value ?? '';
      const rows = [...document.querySelectorAll('[role=button]')].map((row) => row.textContent ?? '');
      seen.push(...rows.filter((row) => /^[а-я]/.test(row)).map((shown) => ({ typed, shown })));
      requestAnimationFrame(look);
    };
    look();
    return seen;
  });

  // At this pace some letters come while an answer or the page's new address is on its way.
  await field(page).pressSequentially('молоко', { delay: 320 });
  await expect(result(page, /^молоко/)).toBeVisible();
  await field(page).pressSequentially(' в конце концов', { delay: 30 });
  await expect(field(page)).toHaveValue('молоко в конце концов');
  const wrongFrames = (await frames.jsonValue()).filter(({ typed, shown }) => !shown.startsWith(typed));
  expect(wrongFrames).toEqual([]);
});

test('Chinese can be composed slowly, on the search and on a headword’s page', async ({ page }) => {
  const keyboard = await page.context().newCDPSession(page);
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  await lookUp(page, '好'.repeat(49));
  await compose('ni'); // Longer than the field may be, until the character is chosen.
  await keyboard.send('Input.insertText', { text: '你' });
  await expect(field(page)).toHaveValue('好'.repeat(49) + '你');

  await lookUp(page, '');
  await compose('ni');
  await expect(page).toHaveURL(/q=ni$/); // The search takes the letters for a finished text.
  await compose('nihao');
  await keyboard.send('Input.insertText', { text: '你好' });
  await expect(field(page)).toHaveValue('你好');
  await result(page, '查看中文反查 你好').click();

  await expect(page.getByRole('textbox', { name: '中文反查输入' })).toBeFocused();
  await compose('ma');
  await expect(page.getByText('输入中文词头')).toBeVisible();
  await keyboard.send('Input.insertText', { text: '吗' });
  await expect(field(page)).toHaveValue('你好吗');
});
