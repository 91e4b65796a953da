import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const MARK_PATH = '/dictionary/study/progress/learned';
const BOOK_PATH = '/dictionary/vocab/entries';

/** Some words of a wordbook, from one on. */
async function openDictation(
  page: Page,
  server: LearningServer,
  firstWord: string,
  count: number,
  bookId = 'starter',
) {
  const { items } = server.world.wordbooks.findBook(bookId);
  const start = items.findIndex(({ text }) => text === firstWord);
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await restartAt(
    page,
    `/vocab-dictation?collectionId=${bookId}&groupIndex=1&groupSize=${count}&groupStart=${start}`,
  );
  return { learner, items: items.slice(start, start + count) };
}

async function pickLetters(page: Page, letters: string) {
  for (const letter of letters) await page.getByRole('button', { name: `选择字母 ${letter}` }).click();
}

const readBodies = ({ requests }: LearningServer, path: string) =>
  requests.filter(({ method, path: called }) => method === 'POST' && called === path).map(({ body }) => body);

test('a word is typed letter by letter, of which no wrong one is taken, and the next one at once', async ({
  page,
  server,
}) => {
  const { items } = await openDictation(page, server, 'спасибо', 2);
  const typed = page.getByRole('textbox', { name: '已输入的拼写' });
  const next = page.getByRole('button', { name: '下一个' });

  await page.getByRole('button', { name: '键盘输入拼写' }).click();
  await page.keyboard.type('спак');
  await expect(page.getByText('当前字母不正确，请输入正确字母')).toBeVisible();
  await expect(typed).toHaveValue('спа');
  await page.keyboard.type('сиб');
  await expect(page.getByText('当前字母不正确，请输入正确字母')).toBeHidden();
  await expect(next).toBeDisabled();
  await page.keyboard.type('о!о');
  await expect(typed).toHaveValue('спасибо');
  await expect(page.getByText(items[0]!.meaning)).toBeVisible();

  await next.click();
  await expect(page.getByText('2/2')).toBeVisible();
  await expect(page.getByText(items[0]!.meaning)).toBeHidden();
  await expect
    .poll(() => readBodies(server, MARK_PATH))
    .toMatchObject([{ collectionItemId: items[0]!.id, idempotencyKey: `dictation-learned:${items[0]!.id}` }]);
  await page.getByRole('button', { name: '播放单词' }).click();
  await expect(async () => {
    await page.keyboard.type('п');
    await expect(typed).toHaveValue('п', { timeout: 200 });
  }).toPass();
});

test('a word put together wrongly is kept in the vocabulary book, and says so only then', async ({
  page,
  server,
}) => {
  const { learner, items } = await openDictation(page, server, 'друг', 2);
  const { savedWords } = server.world.dictionary;
  server.force({ method: 'POST', path: BOOK_PATH }, { kind: 'answer', status: 500 }, 1);

  await page.getByRole('button', { name: '切换到选项模式' }).click();
  await pickLetters(page, 'гурд');
  await expect(page.getByText('拼写有误', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.getByText('拼写有误，已加入生词本')).toBeVisible();
  expect(savedWords.has(learner, items[0]!.stableKey!)).toBe(true);
  const [lost, repeated] = readBodies(server, BOOK_PATH);
  expect(repeated).toEqual(lost);
  expect(repeated).toMatchObject({ reviewContext: { collectionItemId: items[0]!.id, mode: 'dictation' } });

  await page.getByRole('button', { name: '取消加入生词本' }).click();
  await expect(page.getByRole('button', { name: '加入生词本', exact: true })).toBeEnabled();
  await expect(page.getByText('拼写有误', { exact: true })).toBeVisible();
  expect(savedWords.has(learner, items[0]!.stableKey!)).toBe(false);

  await page.getByRole('button', { name: '重置拼写' }).click();
  await pickLetters(page, 'друг');
  await expect(page.getByText(items[0]!.meaning)).toBeVisible();
  expect(readBodies(server, BOOK_PATH)).toHaveLength(2);
});

test('a phrase has no place in the vocabulary book, and is kept as a favourite', async ({ page, server }) => {
  const { learner, items } = await openDictation(page, server, 'с приездом', 1, 'politeness');
  await page.getByRole('button', { name: '切换到选项模式' }).click();
  await pickLetters(page, 'модзеирпс');
  await expect(page.getByText('拼写有误，已加入生词本')).toBeVisible();
  expect(server.world.wordbooks.favorites.has(learner, items[0]!.id)).toBe(true);
});

test('so is a word of the beginner village', async ({ page, server }) => {
  const progress = { totalItems: 1, learnedItems: 0, resumeGroupIndex: null, resumeItemIndex: null };
  const topic = { id: 't1', name: '问候', sourceStableKey: 't1', itemCount: 1 };
  const audioUrl = 'http://recordings.test/da.mp3';
  await page.route(audioUrl, (route) =>
    route.fulfill({ body: 'да', headers: { 'access-control-allow-origin': '*' } }),
  );
  const word = { id: 'i1', russianText: 'да', chineseText: '是', audioUrl, learned: false, favorited: false };
  server.force(
    { path: /\/vocabulary\/t1\/study-group$/ },
    { kind: 'answer', status: 200, body: { topic, progress, items: [word] } },
  );
  server.force(
    { method: 'POST', path: '/beginner-village/releases/r1/vocabulary/t1/items/i1/favorite' },
    { kind: 'answer', status: 200, body: { vocabularyItemId: 'i1', favorited: true } },
  );
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const source = 'collectionId=t1&sourceType=beginnerVillage&releaseId=r1&topicId=t1';
  await restartAt(page, `/vocab-dictation?${source}&groupIndex=1&groupSize=10&groupStart=0`);
  await page.getByRole('button', { name: '切换到选项模式' }).click();
  await pickLetters(page, 'ад');
  await expect(page.getByText('拼写有误，已加入生词本')).toBeVisible();
});

test('a word that could not be saved is saved with the next one', async ({ page, server }) => {
  const { learner, items } = await openDictation(page, server, 'я', 3);
  server.force({ path: MARK_PATH }, { kind: 'answer', status: 500 }, 1);
  await page.getByRole('button', { name: '键盘输入拼写' }).click();
  for (const [place, { text }] of items.entries()) {
    await expect(page.getByText(`${place + 1}/3`)).toBeVisible();
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
  await expect(page.getByRole('dialog', { name: '当前课已完成' })).toBeVisible();
  expect(new Set(server.world.wordbooks.learnedOf(learner).keys())).toEqual(
    new Set(items.map(({ id }) => id)),
  );
});

test('the next lesson is offered once the last word is saved', async ({ page, server }) => {
  await openDictation(page, server, 'я', 1);
  // The message for a broken connection names a long address.
  const isBack = server.force({ path: MARK_PATH }, { kind: 'drop' });
  await page.getByRole('button', { name: '键盘输入拼写' }).click();
  await page.keyboard.type('я');
  await page.keyboard.press('Enter');

  await expect(page.getByText('本轮听写完成')).toBeVisible();
  const retry = page.getByRole('button', { name: '重试' });
  await expect(retry).toBeInViewport({ ratio: 1 });
  const offer = page.getByRole('dialog', { name: '当前课已完成' });
  await expect(offer).toBeHidden();
  isBack();
  await retry.click();
  await offer.getByRole('button', { name: '进入下一课' }).click();
  await expect(page).toHaveURL(/groupIndex=2&groupSize=1&groupStart=1/);
  await expect(page.getByRole('button', { name: '键盘输入拼写' })).toBeEnabled();
});
