import { phraseStableKeyV2 } from '../src/contracts';
import { expect, test } from './fixtures';
import { restartAt, signInAsNewLearner, startAndAgree } from './steps';

test('a word removed under one order is gone under the other', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { words, phrases, savedWords, savedPhrases } = server.world.dictionary;
  // The newest comes first, unless the most difficult does.
  ['подарок', 'ветер', 'привычка'].forEach((text, place) =>
    savedWords.save(learner, words.findByLemma(text)[0]!.key, 2 - place),
  );
  savedPhrases.save(learner, phrases.findByKey(phraseStableKeyV2('на самом деле'))!.key);

  await restartAt(page, '/my-vocab');
  await expect(page.getByRole('button', { name: '查看ветер词典详情' })).toBeVisible();
  await page.getByRole('button', { name: '高频错题' }).click();
  await expect(page.getByRole('button', { name: /^查看.*词典详情$/ }).first()).toHaveText('подарок');
  expect(server.requests.some(({ path }) => path.includes('sort=wrong_count_desc'))).toBe(true);
  await page.getByRole('button', { name: '移除词库生词' }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: '移除' }).click();
  // The dialog names the word too, and hides the list from roles until it has closed.
  await expect(page.getByRole('dialog')).toBeHidden();
  const removed = page.getByRole('button', { name: '查看подарок词典详情' });
  await expect(removed).toBeHidden();
  await page.getByRole('button', { name: '默认排序' }).click();
  await expect(page.getByRole('button', { name: '查看ветер词典详情' })).toBeVisible();
  await expect(removed).toBeHidden();

  await page.getByRole('button', { name: '短语', exact: true }).click();
  await page.getByRole('button', { name: '查看短语 на самом деле' }).click();
  await expect(page).toHaveURL(/\/phrase-detail/);
});

test('a favourite whose wordbook is gone can be removed, and nothing else', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { wordbooks } = server.world;
  wordbooks.favorites.save(learner, wordbooks.findBook('family').items[0]!.id);
  wordbooks.deleteBook('family');

  await restartAt(page, '/my-vocab');
  await page.getByRole('button', { name: '词书单词' }).click();
  await expect(page.getByText('单词已失效')).toBeVisible();
  await expect(page.getByRole('button', { name: '播放发音' })).toBeHidden();
  await page.getByRole('button', { name: '移除词书单词' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '移除' }).click();
  await expect(page.getByText('单词已失效')).toBeHidden();
});
