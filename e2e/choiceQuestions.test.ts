import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

const ANSWER_PATH = '/dictionary/study/choice-questions/answer';

const readBodies = ({ requests }: LearningServer, path: string) =>
  requests.filter(({ method, path: called }) => method === 'POST' && called === path).map(({ body }) => body);

const option = (page: Page, meaning: string) =>
  page.getByRole('button', { name: new RegExp(`^[A-D] ?${meaning}`) });

test('what is unlearned of a lesson is asked once; a wrong answer puts the word into the vocabulary book', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const [first, second, third, fourth] = server.world.wordbooks.findBook('starter').items;
  server.world.wordbooks.learn(learner, first!.id);
  server.world.wordbooks.learn(learner, third!.id);
  await restartAt(page, '/vocab-choice?collectionId=starter&groupIndex=1&groupSize=4&groupStart=0');

  await expect(page.getByText('2/4')).toBeVisible();
  const wrong = page.getByRole('button', { name: /^[A-D]/ }).filter({ hasNotText: second!.meaning });
  await wrong.first().click();
  await expect(option(page, second!.meaning)).toContainText('正确答案');
  await expect(page.getByText('回答错误')).toBeVisible();
  expect(readBodies(server, '/dictionary/vocab/entries')).toMatchObject([
    { wordStableKey: second!.stableKey, reviewContext: { collectionItemId: second!.id, mode: 'choice' } },
  ]);

  await page.getByRole('button', { name: '下一个' }).click();
  await option(page, fourth!.meaning).click();
  await page.getByRole('button', { name: '下一个' }).click();
  await expect(page.getByText('本轮完成')).toBeVisible();
});

test('what was answered in one direction is not asked again after the other', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  await restartAt(page, '/vocab-study-groups?collectionId=starter&mode=choice');
  await page
    .getByRole('button', { name: /已背 0 词/ })
    .first()
    .click();
  const options = page.getByRole('button', { name: /^[A-D]/ });
  await options.first().click();
  await expect(page.getByText('正确答案')).toBeVisible();

  const turnTo = async (direction: string) => {
    await page.getByRole('button', { name: /^(俄文选中文|中文选俄文)$/ }).click();
    await page.getByRole('dialog').getByRole('button', { name: direction }).click();
  };
  await turnTo('中文选俄文');
  await expect(page.getByText(/^1\/\d+$/)).toBeVisible();
  await turnTo('俄文选中文');
  await expect(page.getByText(/^2\/\d+$/)).toBeVisible();

  const learned = server.world.wordbooks.learnedOf(learner).size;
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText(`已学 ${learned}/`)).toBeVisible();
});

test('a phrase answered wrongly is kept as a favourite', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { items } = server.world.wordbooks.findBook('politeness');
  const start = items.findIndex(({ text }) => text === 'с приездом');
  await restartAt(page, `/vocab-choice?collectionId=politeness&groupIndex=1&groupSize=1&groupStart=${start}`);
  const wrong = page.getByRole('button', { name: /^[A-D]/ }).filter({ hasNotText: items[start]!.meaning });
  await wrong.first().click();
  await expect(page.getByRole('button', { name: '取消加入生词本' })).toBeVisible();
  expect(server.world.wordbooks.favorites.has(learner, items[start]!.id)).toBe(true);
});

test('an answer that got lost is repeated under its key, another one is not', async ({ page, server }) => {
  server.force({ path: ANSWER_PATH }, { kind: 'answer', status: 500, body: { message: '服务器正忙。' } }, 2);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/vocab-choice?collectionId=starter&groupIndex=1&groupSize=4&groupStart=0');

  const options = page.getByRole('button', { name: /^[A-D]/ });
  for (const place of [0, 0, 1]) {
    const answered = page.waitForResponse((response) => response.url().endsWith(ANSWER_PATH));
    await options.nth(place).click();
    await answered;
    await expect(options.nth(place)).toBeEnabled({ enabled: place === 0 });
  }
  await expect(page.getByText('正确答案')).toBeVisible();
  const [lost, repeated, other] = readBodies(server, ANSWER_PATH) as { idempotencyKey: string }[];
  expect(repeated).toEqual(lost);
  expect(other?.idempotencyKey).not.toBe(lost?.idempotencyKey);
});

test('a beginner lesson leads on by its size, though not every word has a question', async ({
  page,
  server,
}) => {
  const progress = { totalItems: 25, learnedItems: 0, resumeGroupIndex: null, resumeItemIndex: null };
  const options = [...'ABCD'].map((key) => ({ key, text: `选项${key}` }));
  const word = { vocabularyItemId: 'i1', questionType: 'meaning', promptText: 'мир', russianText: 'мир' };
  server.force(
    { path: /\/vocabulary\/t1\/choices$/ },
    { kind: 'answer', status: 200, body: { progress, questions: [{ id: 'q1', ...word, options }] } },
  );
  server.force(
    { path: /\/choices\/q1\/answers$/ },
    {
      kind: 'answer',
      status: 200,
      body: { questionId: 'q1', correctOptionKey: 'A', correct: true, progress },
    },
  );
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const source = 'collectionId=t1&sourceType=beginnerVillage&releaseId=r1&topicId=t1';
  await restartAt(page, `/vocab-choice?${source}&groupIndex=1&groupSize=10&groupStart=0`);

  await option(page, '选项A').click();
  await page.getByRole('button', { name: '下一个' }).click();
  await page.getByRole('button', { name: '进入下一课' }).click();

  await expect
    .poll(() => server.requests.filter(({ path }) => path.includes('/choices?')).at(-1)?.path)
    .toContain('groupIndex=2');
});
