import { expect, test } from './fixtures';
import { button, readAloud, restartAt, signInAsNewLearner, startAndAgree } from './steps';

test('a learner hears the last recording of a sentence beside the speaker, and deletes it', async ({
  page,
  server,
}) => {
  // In seconds, with silence after each line.
  server.world.podcasts.changeCues('do-not-smile', (cue) => ({
    ...cue,
    startMs: cue.index * 5,
    endMs: cue.index * 5 + 2,
  }));
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/podcast-detail?id=do-not-smile');
  await button(page, '播放').click();
  await button(page, '前进 5 秒').click();
  await button(page, '打开跟读评价').click();
  await readAloud(page, 0.8);
  await readAloud(page, 0.8);
  const listSubmissions = () => server.requests.filter(({ path }) => path.endsWith('/assessments'));
  await expect.poll(listSubmissions).toHaveLength(2);

  await page.goto('/profile');
  await button(page, '我的跟读').click();
  await expect(button(page, '播放我的录音')).toHaveCount(1);
  await button(page, '播放我的录音').click();
  await expect(button(page, '暂停我的录音')).toBeVisible();
  await button(page, '播放原文').click();
  await expect(button(page, '暂停原文')).toBeVisible();
  await expect(button(page, '播放我的录音')).toBeVisible();
  await expect(button(page, '播放原文')).toBeVisible();

  await restartAt(page, '/my-follow-reading?targetType=beginnerSentence');
  await expect(page.getByRole('heading', { name: '常用句子学习记录' })).toBeVisible();
  await expect(page.getByText('还没有学习记录')).toBeVisible();

  await restartAt(page, '/my-follow-reading');
  await expect(button(page, '清空跟读记录')).toBeVisible();
  await button(page, '删除跟读记录').click();
  await button(page, '取消').click();
  await expect(button(page, '播放原文')).toBeVisible();
  await button(page, '删除跟读记录').click();
  await button(page, '删除').click();
  await expect(page.getByText('还没有跟读记录')).toBeVisible();
  await expect(button(page, '清空跟读记录')).toHaveCount(0);
});
