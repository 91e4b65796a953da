import type { LearningServer } from '../learning-server/server';
import type { DictionaryDetailRequest } from '../src/dictionary';
import { expect, test, type Page } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const source = { type: 'wordbook', collectionId: 'wordbook', collectionItemId: 'item' } as const;

function getPhrasePath({ world }: LearningServer, text: string): string {
  const phrase = world.dictionary.phrases.findByText(text)!;
  return `/phrase-detail?phraseStableKey=${encodeURIComponent(phrase.key)}`;
}

/** As the screens do that show words of wordbooks; found through React until there is one. */
async function openDetail(page: Page, request: DictionaryDetailRequest): Promise<void> {
  await page.evaluate((wanted) => {
    type Fiber = { child?: Fiber; sibling?: Fiber; memoizedProps?: { value?: unknown } };
    type Sheet = { openDictionaryDetail?: (request: unknown) => void };
    const [root] = Object.entries(document.getElementById('root')!).flatMap(([name, fiber]) =>
      name.startsWith('__reactContainer') ? [fiber as Fiber] : [],
    );
    const fibers = [root];
    for (let fiber = fibers.pop(); fiber; fiber = fibers.pop()) {
      const sheet = fiber.memoizedProps?.value as Sheet | undefined;
      if (sheet?.openDictionaryDetail) return sheet.openDictionaryDetail(wanted);
      fibers.push(...[fiber.sibling, fiber.child].filter((next) => next));
    }
    throw new Error('There is no sheet');
  }, request);
}

test('a phrase is shown in both scripts, with examples, and can be heard and kept', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, getPhrasePath(server, 'на самом деле'));
  for (const text of ['印刷体', '手写体', '相关例句', '他看起来严厉，其实很善良。']) {
    await expect(page.getByText(text)).toBeVisible();
  }
  const speak = page.getByRole('button', { name: '播放短语 на самом деле' });
  await speak.click();
  await expect(speak).toHaveAttribute('aria-pressed', 'true');
  await page.getByRole('button', { name: '加入生词本' }).click();
  await expect(page.getByRole('button', { name: '已加入' })).toBeEnabled();
});

test('a phrase page without a phrase asks the server for nothing', async ({ page, server }) => {
  await startAndAgree(page, '/phrase-detail');
  await expect(page.getByText('缺少短语标识')).toBeVisible();
  expect(server.requests.filter(({ path }) => path.startsWith('/dictionary'))).toEqual([]);
});

test('a word of a phrase opens over it; a guest who wants to keep it is led to the sign-in card', async ({
  page,
  server,
}) => {
  await startAndAgree(page, getPhrasePath(server, 'на самом деле'));
  await page.getByRole('button', { name: '查看单词 деле' }).click();
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByText('「деле」的原形是「дело」')).toBeVisible();
  await expect
    .poll(async () => (await sheet.getByRole('button', { name: '关闭' }).boundingBox())?.y)
    .toBeCloseTo(0.1 * 844 + 19, 0);

  await sheet.getByRole('button', { name: '加入生词本' }).click();
  await expect(sheet).toBeHidden();
  await expect(page.getByRole('textbox', { name: '邀请码' })).toBeVisible();
});

test('a phrase opened from a word comes out from under the sheet, also above another phrase', async ({
  page,
  server,
}) => {
  await startAndAgree(page, getPhrasePath(server, 'с трудом'));
  await page.getByRole('button', { name: '查看单词 трудом' }).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('button', { name: '相关词汇' }).click();
  await sheet.getByRole('button', { name: '查看短语 без труда', exact: true }).click();
  await expect(sheet).toBeHidden();
  await expect(page.getByRole('button', { name: '播放短语 без труда', exact: true })).toBeVisible();
});

test('of several words the learner chooses the one to see', async ({ page }) => {
  await startAndAgree(page);
  await openDetail(page, { targets: [{ q: 'железный' }, { q: 'дорога' }] });
  await expect(page.getByText('选择要查看的单词')).toBeInViewport();
  await page.getByRole('button', { name: 'дорога' }).click();
  await expect(page.getByRole('heading', { name: 'доро́га' })).toBeVisible();
  await expect(page.getByText('选择要查看的单词')).toBeHidden();
});

test('a missing word can be read while its speech is made; only what failed is made anew', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await openDetail(page, { q: 'смузи', generationSource: source });
  await expect(page.getByText('正在查询中')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'сму́зи' })).toBeVisible();
  await page.getByRole('button', { name: '重试未完成内容' }).click();
  await expect(page.getByText('发音或词典解释暂未加载完成')).toBeHidden();

  const calls = server.requests.filter(({ path }) => path.includes('/generations'));
  expect(calls[0]?.body).toEqual({ query: 'смузи', source });
  expect(calls.find(({ path }) => path.includes('/retry'))?.body).toEqual({ stages: ['tts'] });
});

test('a phrase that could not be asked for is asked for again', async ({ page, server }) => {
  server.force(
    { method: 'POST', path: '/dictionary/phrases/generations' },
    { kind: 'answer', status: 503, body: { code: 'queue-unavailable' } },
    1,
  );
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await openDetail(page, { q: 'сидеть на удалёнке', entryType: 'phrase', generationSource: source });
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByText('词典服务暂不可用，请稍后重试。')).toBeVisible();
  await sheet.getByRole('button', { name: '重试' }).click();
  await expect(sheet.getByText('居家远程办公')).toBeVisible();
});

test('a word that turns out to exist is shown as it is', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await openDetail(page, { q: 'книга', generationSource: source });
  await expect(page.getByRole('heading', { name: 'кни́га' })).toBeVisible();
  await expect(page.getByRole('alert')).toBeHidden();
});
