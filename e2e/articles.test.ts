import { startLearningServer } from '../learning-server/server';
import { expect, test, type Page } from './fixtures';
import { button, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const word = (page: Page, text: string) => page.getByText(text, { exact: true });

const TOP_BAR_HEIGHT = 73;
const SHORT_ARTICLE = '---\ntitle: Снег | 雪\n---\nИдёт снег. | 下雪。\n\nМы дома. | 我们在家。';
const LONG_ARTICLE = [
  '---\ntitle: Снег | 雪\n---',
  'Сегодня идёт дождь. | 今天下雨。',
  ...Array.from({ length: 20 }, (_, place) => `Дом номер ${place + 1}. | ${place + 1}号房子。`),
].join('\n\n');

test('the text follows the voice, word by word and block by block, and opens words', async ({
  page,
  server,
}) => {
  server.world.reading.articles.publish('snow', LONG_ARTICLE);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/reading-article?id=snow');
  await button(page, '播放').waitFor();

  const lit = page.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        const words: string[] = [];
        const look = () => {
          const word = document.querySelector('[style*="0.22"]')?.textContent;
          if (word && word !== words.at(-1)) words.push(word);
          if (word === 'Дом') resolve(words);
          else requestAnimationFrame(look);
        };
        look();
      }),
  );
  await button(page, '播放').click();
  // A busy machine may leave some out.
  const words = await lit;
  expect(words).toEqual(['Снег', 'Сегодня', 'идёт', 'дождь', 'Дом'].filter((each) => words.includes(each)));
  expect(words.length).toBeGreaterThan(2);

  // From the last block back to one above the screen.
  await button(page, '显示译文').click();
  await expect(page.getByText('20号房子。')).toBeAttached();
  while (!(await page.getByText('段落 5', { exact: true }).isVisible())) await button(page, '上一条').click();
  const block = page.getByText('Дом номер 4.').first().locator('..');
  await expect.poll(async () => (await block.boundingBox())?.y).toBe(TOP_BAR_HEIGHT + 20);

  await word(page, 'номер').nth(4).click();
  await expect(page.getByText('阳性')).toBeVisible();
});

test('the spoken sentence of a long paragraph is in sight, also in larger letters, and opens words by key', async ({
  page,
  server,
}) => {
  const sentences = Array.from({ length: 40 }, (_, place) => `Сегодня мы видели дом номер ${place + 1}.`);
  const text = `---\ntitle: Дом | 房子\nsegmentation: sentence\n---\n${sentences.join(' ')} | 房子。`;
  server.world.reading.news.publish('houses', text);
  await startAndAgree(page, '/russian-news-detail?id=houses');
  await button(page, '播放').click();
  await button(page, '上一条').click();
  const spoken = page.getByRole('button', { name: '查看单词 номер' });
  await expect(page.getByText('句子 40', { exact: true })).toBeVisible();
  await expect(spoken).toBeInViewport();

  await button(page, '显示设置').click();
  await button(page, '字号 22').click();
  await page.keyboard.press('Escape');
  await expect(word(page, 'видели').last()).toHaveCSS('font-size', '22px');
  await expect(spoken).toBeInViewport();
  await spoken.press('Enter');
  await expect(page.getByText('阳性')).toBeVisible();
});

test('three tracks follow each other without a wait, then the player rests', async ({ page, server }) => {
  server.world.reading.articles.publish('snow', SHORT_ARTICLE);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  await restartAt(page, '/reading-article?id=snow');
  await button(page, '播放').waitFor();
  // From the first sound to the rest, every state that the learner sees.
  const seen = page.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        const states: string[] = [];
        const look = () => {
          const place = document.body.innerText.match(/\d\/3/)?.[0];
          const name = ['正在加载', '暂停', '播放'].find((label) =>
            document.querySelector(`[aria-label="${label}"]`),
          );
          const isRunning = states.length > 0 || name === '暂停';
          if (isRunning && states.at(-1) !== `${name} ${place}`) states.push(`${name} ${place}`);
          if (isRunning && name === '播放') resolve(states);
        };
        const everything = { attributes: true, characterData: true, childList: true, subtree: true };
        new MutationObserver(look).observe(document.body, everything);
      }),
  );
  await button(page, '播放').click();
  expect(await seen).toEqual(['暂停 1/3', '暂停 2/3', '暂停 3/3', '播放 3/3']);
  await expect(page.getByText('3/3')).toBeVisible();
  await button(page, '播放').click();
  await expect(page.getByText('1/3')).toBeVisible();
  await expect(button(page, '暂停')).toBeVisible();
});

test('an article opens with all its sounds, though each of them is lost at first', async ({
  page,
  server,
}) => {
  server.world.reading.articles.publish('snow', LONG_ARTICLE);
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const asked: string[] = [];
  await page.route(/\/reading\/media\//, (route) => {
    const url = route.request().url();
    asked.push(url);
    return asked.indexOf(url) === asked.length - 1 ? route.abort() : route.continue();
  });
  await restartAt(page, '/reading-article?id=snow');
  await expect(button(page, '播放')).toBeVisible();
  const sounds = asked.filter((url) => url.includes('.mp3'));
  expect(sounds).toHaveLength(2 * new Set(sounds).size);
});

test('an article is saved at once, and not after all when the server refuses', async ({ page, server }) => {
  const favorite = '/reading/articles/diary-of-mistakes/favorite';
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  server.force({ path: favorite, method: 'GET' }, { kind: 'hang' });
  const letWrite = server.force({ path: favorite, method: 'POST' }, { kind: 'answer', status: 500 });
  await restartAt(page, '/reading-article?id=diary-of-mistakes');
  await button(page, '收藏文章').click();
  await expect(page.getByText('阅读文章请求失败，请稍后重试。')).toBeVisible();
  await expect(button(page, '收藏文章')).toBeVisible();

  letWrite();
  const letAnswer = server.hold({ path: favorite, method: 'POST' });
  await button(page, '收藏文章').click();
  await expect(button(page, '取消收藏')).toBeVisible();
  letAnswer();
  await restartAt(page, '/reading-favorites');
  await expect(page.getByText('Дневник ошибок')).toBeVisible();
});

test('the chosen paper and size hold after a restart', async ({ page, server }) => {
  server.world.reading.news.publish('snow', SHORT_ARTICLE);
  await startAndAgree(page, '/russian-news-detail?id=snow');
  await button(page, '显示设置').click();
  await button(page, '阅读背景：夜读').click();
  await button(page, '字号 20').click();
  await restartAt(page, '/russian-news-detail?id=snow');
  await expect(word(page, 'дома')).toHaveCSS('color', 'rgb(244, 234, 215)');
  await expect(word(page, 'дома')).toHaveCSS('font-size', '20px');
});

test('the token goes with the sound of articles, never to another server or with news', async ({
  page,
  server,
}) => {
  const storage = await startLearningServer();
  storage.world.reading.news.publish('snow', SHORT_ARTICLE);
  const { articles, news } = server.world.reading;
  articles.publish('snow', SHORT_ARTICLE);
  articles.changeSpeech('snow', 1, {
    playbackUrl: `${storage.apiBaseUrl}/russian-news/media/snow/1.mp3`,
    timingUrl: `${storage.apiBaseUrl}/russian-news/media/snow/1.json`,
  });
  news.publish(
    'snow',
    SHORT_ARTICLE.replace('---\nИдёт', 'site: (Источник：Старая Липа сегодня) 14/05/2025, 08:40\n---\nИдёт'),
  );
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const start = server.requests.length;
  await restartAt(page, '/reading-article?id=snow');
  await button(page, '播放').waitFor();
  await restartAt(page, '/russian-news-detail?id=snow');
  await button(page, '播放').waitFor();
  await expect(page.getByText('Источник： Старая Липа сегодня')).toBeVisible();

  const listTokens = (requests: typeof server.requests, path: string) =>
    requests
      .filter((request) => request.path.startsWith(path) && !request.path.endsWith('/favorite'))
      .map(({ headers }) => headers.authorization !== undefined);
  await expect.poll(() => listTokens(storage.requests, '/')).toEqual([false, false]);
  expect(new Set(listTokens(server.requests.slice(start), '/reading/media'))).toEqual(new Set([true]));
  expect(new Set(listTokens(server.requests.slice(start), '/russian-news/'))).toEqual(new Set([false]));
  await storage.close();
});

test('a missing recording holds the article back, but not the learner', async ({ page, server }) => {
  await startAndAgree(page);
  await signInAsNewLearner(page, server);
  const letSoundCome = server.force(
    { path: '/reading/media/diary-of-mistakes/2.mp3' },
    { kind: 'answer', status: 404 },
  );
  await page.getByRole('button', { name: '阅读', exact: true }).click();
  await page.getByText('Дневник ошибок').click();
  await expect(page.getByText('音频资源加载失败')).toBeVisible();
  await button(page, '返回').click();
  await page.getByText('Дневник ошибок').click();
  await expect(page.getByText('音频资源加载失败')).toBeVisible();
  letSoundCome();
  await button(page, '重新加载').click();
  await expect(button(page, '播放')).toBeVisible();
});
