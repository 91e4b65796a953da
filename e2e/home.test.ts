import { expect, test } from './fixtures';
import { openProfile, restartAt, signInAsNewLearner, startAndAgree } from './steps';

const TOOLS = [
  ...['语法宝典', '中俄翻译', '情景对话', '俄语热点', '俄语播客', '拍照识词', '拍照解题', '文字转音频'],
  ...['字母', '拼读训练', '入门词汇', '常用句子'],
];
const CAROUSEL = { path: '/announcements/carousel' };

test('the home greets its visitor and shows every tool in its order', async ({ page, server }) => {
  await startAndAgree(page);
  await expect(page.getByRole('heading', { name: '嗨，同学！' })).toBeVisible();
  await expect(page.getByText('Усадьба «Тихий слог»')).toBeVisible();
  const tiles = page.getByRole('button').filter({ hasText: new RegExp(`^(${TOOLS.join('|')})$`) });
  await expect(tiles).toHaveText(TOOLS);

  const { displayName } = await signInAsNewLearner(page, server);
  await page.getByRole('button', { name: '首页' }).click();
  await expect(page.getByRole('heading', { name: `嗨，${displayName}！` })).toBeVisible();
});

test('announcements with a picture take turns', async ({ page, server, baseURL }) => {
  const carouselImageUrl = `${baseURL}/favicon.ico`;
  const items = [
    { id: 'news', title: '新词典上线', carouselImageUrl },
    { id: 'plain', title: '没有图片的公告', carouselImageUrl: '' },
    { id: 'dubbing', title: '配音功能开放', carouselImageUrl },
  ];
  server.force(CAROUSEL, { kind: 'answer', status: 200, body: { items } });
  await startAndAgree(page);
  const [first, second] = [items[0]!, items[2]!].map(({ title }) =>
    page.getByRole('button', { name: title }),
  );
  await expect(first!).toBeInViewport();
  await expect(page.getByRole('button', { name: '没有图片的公告' })).toHaveCount(0);

  await expect(second!).toBeInViewport({ ratio: 0.9 });
  await expect(first!).toBeInViewport({ ratio: 0.9 });
  await first!.click();
  await expect(page).toHaveURL('/announcement-detail?id=news');
});

test('nothing moves while the home learns who is there and what is new', async ({ page, server }) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  learner.displayName = '来自圣彼得堡的亚历山大·谢尔盖耶维奇';
  const tellLearner = server.hold({ path: '/auth/me' });
  const tellNews = server.hold(CAROUSEL);
  await restartAt(page, '/');
  const tools = page.getByRole('heading', { name: '常用功能' });
  const place = await tools.boundingBox();
  await expect(page.getByRole('heading', { name: '嗨', exact: false })).toHaveText('嗨！');

  tellLearner();
  await expect(page.getByRole('heading', { name: '亚历山大' })).toBeVisible();
  expect(await tools.boundingBox()).toEqual(place);
  tellNews();
  await expect(page.getByRole('button', { name: '没有网，也能查词' })).toBeAttached();
  expect(await tools.boundingBox()).toEqual(place);
});

test('without announcements the tools move up, but not under the finger', async ({ page, server }) => {
  const findTop = async () => (await page.getByRole('heading', { name: '常用功能' }).boundingBox())?.y ?? 0;
  server.force(CAROUSEL, { kind: 'answer', status: 200, body: { items: [] } });
  const answer = page.waitForResponse(/carousel/);
  await startAndAgree(page);
  await (await answer).finished();
  const topAtFirst = await findTop();
  await openProfile(page);
  await page.getByRole('button', { name: '首页' }).click();
  await expect.poll(findTop).toBeLessThan(topAtFirst);
});

test('touching the search field opens the search, and coming back does not open it again', async ({
  page,
}) => {
  await startAndAgree(page);
  const field = page.getByRole('textbox', { name: '单词查询' });
  await field.click();
  await expect(page).toHaveURL('/dictionary-search');
  await page.goBack();
  await expect(field).toBeInViewport();
  await expect(field).not.toBeFocused();
});

test('the keyboard passes the search field, and opens the search with the first letter', async ({ page }) => {
  await startAndAgree(page);
  const field = page.getByRole('textbox', { name: '单词查询' });
  await field.focus();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: '开始学习' })).toBeFocused();
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.insertText('д');
  await expect(page).toHaveURL(/dictionary-search\?q=/);
});

test('Chinese that is composed in the search field arrives in characters', async ({ page }) => {
  await startAndAgree(page);
  await page.getByRole('textbox', { name: '单词查询' }).focus();
  const keyboard = await page.context().newCDPSession(page);
  for (const text of ['n', "ni'hao"]) {
    await keyboard.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  }
  await keyboard.send('Input.insertText', { text: '你好' });
  await expect(page.getByRole('textbox', { name: '词库查询输入' })).toHaveValue('你好');
});
