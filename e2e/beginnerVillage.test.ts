import { expect, test, type Page } from './fixtures';
import { button, readAloud, restartAt, signInAsNewLearner, startAndAgree } from './steps';

/** Tells of each recording that begins to sound, by what its address ends with. */
async function listenToPlayers(page: Page): Promise<string[]> {
  const heard: string[] = [];
  await page.exposeFunction('tellHeard', (source: string) => void heard.push(source));
  await page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      void (globalThis as unknown as { tellHeard: (source: string) => void }).tellHeard(this.src);
      return play.call(this);
    };
  });
  return heard;
}

test('the alphabet is read in its order, letter after letter, and heard', async ({ page, server }) => {
  const { beginnerVillage } = server.world;
  beginnerVillage.release.letters.reverse();
  beginnerVillage.isPublished = false;
  const heard = await listenToPlayers(page);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await button(page, '首页').click();
  await button(page, '字母').click();
  await expect(page.getByText('暂无数据')).toBeVisible();
  beginnerVillage.isPublished = true;
  await button(page, '重新加载').click();

  await expect(page.getByText('33 个俄文字母')).toBeVisible();
  await expect(button(page, 'Яя，第 33 个字母')).toBeVisible();
  await button(page, 'Аа，第 1 个字母').click();
  await expect(page.getByText('1 / 33')).toBeVisible();
  await expect(button(page, '上一个')).toBeDisabled();
  await expect(page.getByRole('img', { name: 'А а 手写动画' })).toBeVisible();

  // The letter's name, and then by itself the word, which has been fetched beforehand.
  await button(page, '播放字母 А а').click();
  await expect.poll(() => heard.map((source) => /01_A|blob/.exec(source)?.[0])).toEqual(['01_A', 'blob']);

  for (const place of [2, 3, 4, 5, 6]) {
    await button(page, '下一个').click();
    await expect(page.getByText(`${place} / 33`)).toBeVisible();
  }
  await button(page, '返回').click();
  await expect(page.getByText('33 个俄文字母')).toBeVisible();

  await page.emulateMedia({ reducedMotion: 'reduce' });
  await button(page, 'Бб，第 2 个字母').click();
  await expect(page.getByText('已按系统设置停用书写动画')).toBeVisible();
});

test('a letter is traced with the finger, also along the edge, and written anew', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/beginner-alphabet-tracing?id=letter-5');
  const pad = page.getByRole('img', { name: '描写字母 Д' });
  const strokes = pad.locator('polyline');
  const { x, y, width } = (await pad.boundingBox())!;
  await page.mouse.move(x + width / 2, y + width / 2);
  await page.mouse.down();
  await page.mouse.move(x + width + 60, y + width / 4, { steps: 20 });
  await page.mouse.up();

  await expect(strokes).toHaveCount(1);
  await expect(strokes).toHaveAttribute('points', /[ ,]256[ ,]6\d(\.\d+)?$/);
  await button(page, '重写').click();
  await expect(strokes).toHaveCount(0);
  await expect(button(page, '重写')).toBeDisabled();
});

test('a row of syllables plays to its end by itself; a broken one is tried once more', async ({
  page,
  server,
}) => {
  const { phonics } = server.world.beginnerVillage.release;
  phonics.splice(2);
  Object.assign(phonics[0]!, {
    consonantVowelUnits: ['ма', 'мо'],
    vowelConsonantUnits: [],
    contrastUnits: ['ма–мя'],
    exampleWords: [],
  });
  server.force({ path: '/beginner-village/media/phonics-2-contrast-0.mp3' }, { kind: 'answer', status: 404 });
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await button(page, '首页').click();
  await button(page, '拼读训练').click();

  const isLit = (text: string) =>
    expect(button(page, `播放 ${text}`)).toHaveAttribute('aria-pressed', 'true');
  await isLit('ма');
  await isLit('ма–мя');
  await isLit('мо');
  await expect(button(page, '暂停拼读')).toHaveCount(0);
  await isLit('мо');
  await button(page, '从当前高亮单词播放拼读').first().click();
  await isLit('ма');

  const countReads = () => server.requests.filter(({ path }) => path.includes('/phonics?')).length;
  const readsBefore = countReads();
  await button(page, '播放 на–ня').click();
  await expect.poll(countReads).toBe(readsBefore + 1);
  await expect(page.getByText('音频播放失败，请检查网络后重试。')).toBeVisible();
  await page.waitForTimeout(1500);
  expect(countReads()).toBe(readsBefore + 1);
});

test('first words are learned like wordbooks, each learner with own figures', async ({ page, server }) => {
  const { wordbooks } = server.world;
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  wordbooks.learn(learner, 'greetings-1');
  await button(page, '首页').click();
  await button(page, '入门词汇').click();
  await expect(page.getByText('1/19 词 · 5%')).toBeVisible();

  await button(page, '选择背词模式，当前为传统').first().click();
  await button(page, '闪卡').click();
  await restartAt(page, '/beginner-vocabulary');
  await button(page, '选择背词模式，当前为闪卡').waitFor();
  await button(page, '开始学习').first().click();
  await expect(page).toHaveURL(/vocab-study-groups.*sourceType=beginnerVillage/);
  await page
    .getByRole('button', { name: /第 1 课/ })
    .first()
    .click();
  await expect(page).toHaveURL(/vocab-flashcard/);
  await expect(page.getByText('здра́вствуйте').first()).toBeVisible();

  // Somebody else on the same phone.
  await restartAt(page, '/profile');
  await page.getByRole('button', { name: '退出登录' }).click();
  await button(page, '确认').click();
  await signInAsNewLearner(page, server);
  await button(page, '首页').click();
  await button(page, '入门词汇').click();
  await expect(page.getByText('0/19 词 · 0%').first()).toBeVisible();
});

test('a dialogue is heard, kept, read aloud and heard again', async ({ page, server }) => {
  const { dialogues } = server.world.beginnerVillage.release;
  const [dialogue] = dialogues;
  dialogue!.utterances.splice(3);
  const [first, second] = dialogue!.utterances;
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await button(page, '首页').click();
  await button(page, '常用句子').click();

  await button(page, '展开搜索').click();
  await page.getByPlaceholder('搜索主题、俄文或中文').fill(' свободно ');
  await expect(page.getByText('上课迟到了')).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(page.getByText('上课迟到了')).toBeHidden();

  // What can't be had is asked for again; then its recordings come before it.
  const path = '/beginner-village/releases/release-1/dialogues/dialogue-1';
  server.force({ path }, { kind: 'answer', status: 404 }, 2);
  const row = page.getByRole('button', { name: /开学第一天/ });
  await row.click();
  await expect(page.getByText('新手村内容加载失败。')).toBeVisible();
  const letRecordingCome = server.hold({ path: `/beginner-village/media/${second!.id}.mp3` });
  await row.click();
  await expect(page.getByText('正在准备播放音频')).toBeVisible();
  await button(page, '返回').click();
  await row.click();
  await expect(page.getByText('正在准备播放音频')).toBeVisible();
  letRecordingCome();
  const play = page.getByRole('button', { name: /^(播放|暂停)$/ });
  await expect(play).toHaveCount(3);

  // Of two quick presses, the second counts.
  await play.nth(0).click();
  await play.nth(1).click();
  await expect(play.nth(1)).toHaveAccessibleName('暂停');
  await expect(play.nth(0)).toHaveAccessibleName('播放');

  const letFavoriteBe = server.hold({ path: `/beginner-village/utterances/${first!.id}/favorite` });
  await button(page, `收藏 ${first!.russianText}`).click();
  await expect(button(page, `收藏 ${first!.russianText}`)).toBeDisabled();
  letFavoriteBe();
  await expect(button(page, `取消收藏 ${first!.russianText}`)).toBeVisible();

  await button(page, '我的录音').first().click();
  await expect(page.getByText('请先完成这句话的跟读录音。')).toBeVisible();
  await button(page, '跟读').first().click();
  await readAloud(page, 4.5, `${server.apiBaseUrl}/russian-news/media/baikal/0.mp3`);
  await expect(page.getByText(/准确/).first()).toBeVisible();
  await button(page, '关闭').click();
  await button(page, '我的录音').first().click();
  await expect(button(page, '暂停录音')).toBeVisible();

  await button(page, '查看单词 свобо́дно').first().click();
  await expect(page.getByText('空闲').or(page.getByText('自由')).first()).toBeVisible();

  // Among the learner's recordings it can be heard in both voices.
  await restartAt(page, '/my-follow-reading?targetType=beginnerSentence');
  await button(page, '播放原文').click();
  await expect(button(page, '暂停原文')).toBeVisible();
});

test('when a new release comes out under an open page, the next press leads into it', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/beginner-sentences');
  const row = page.getByRole('button', { name: /上课迟到了/ });
  await row.waitFor();
  server.world.beginnerVillage.release.id = 'release-2';
  await row.click();
  await expect(page.getByText('新手村版本已更新，请重新加载。')).toBeVisible();
  await expect
    .poll(() => server.requests.some(({ path }) => path.includes('/releases/release-2/dialogues?')))
    .toBe(true);
  await row.click();
  await expect(page.getByText('学习建议')).toBeVisible();
});

test('a lesson of an earlier release leads back to the topics, and they into the new one', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/beginner-vocabulary');
  await button(page, '开始学习').first().click();
  const lesson = page.getByRole('button', { name: /^第 1 课|，已背 0 词/ }).first();
  await lesson.waitFor();

  server.world.beginnerVillage.release.id = 'release-2';
  await lesson.click();
  await expect(page.getByText('新手村版本已更新')).toBeVisible();
  const topics = page.waitForResponse(/\/releases\/release-2\/vocabulary-topics/);
  await button(page, '返回词汇主题').click();
  await topics;

  await button(page, '开始学习').first().click();
  await lesson.click();
  await expect(page.getByText('点击查看词义').first()).toBeVisible();
});
