import { expect, test } from './fixtures';
import { openModules } from './modules';
import { buildSilence } from './silence';

test('a file survives a reload and is uploaded byte by byte, with no header of the browser’s choice', async ({
  page,
}) => {
  const uploads: { headers: Record<string, string>; body: string | undefined }[] = [];
  await page.route('**/signed-address', async (route) => {
    const request = route.request();
    uploads.push({ headers: await request.allHeaders(), body: request.postDataBuffer()?.toString('base64') });
    await route.fulfill({ status: 200, body: 'stored' });
  });
  const file = 'file:///documents/follow-reading/user%2F1/sentence%253A1.webm';

  await openModules(page);
  await page.evaluate(async (uri) => {
    await modules.makeDirectory(uri.replace(/[^/]+$/, ''), { intermediates: true });
    await modules.writeFileAsBase64(uri, 'AP8BgA==');
  }, file);
  await openModules(page);
  const answer = await page.evaluate(
    (fileUri) =>
      modules.uploadFileAsBinaryFile({ url: '/signed-address', fileUri, headers: { 'x-signed': 'yes' } }),
    file,
  );

  expect(answer).toEqual({ status: 200, body: 'stored' });
  expect(uploads).toHaveLength(1);
  expect(uploads[0]?.body).toBe('AP8BgA==');
  expect(uploads[0]?.headers).toMatchObject({ 'x-signed': 'yes' });
  expect(uploads[0]?.headers).not.toHaveProperty('content-type');
  expect(uploads[0]?.headers).not.toHaveProperty('authorization');
});

test('a player sends its headers, reports one end, and one failure without an unhandled rejection', async ({
  page,
}) => {
  const unhandled: Error[] = [];
  page.on('pageerror', (error) => unhandled.push(error));
  await page.route('**/lesson.wav', async (route) => {
    const isAllowed = (await route.request().headerValue('authorization')) === 'Bearer 1';
    await route.fulfill(isAllowed ? { contentType: 'audio/wav', body: buildSilence(300) } : { status: 401 });
  });
  await openModules(page);

  const reports = await page.evaluate(async () => {
    const ends: string[] = [];
    const player = modules.createPlatformAudioPlayer(null, { updateInterval: 50 });
    player.addListener('playbackStatusUpdate', ({ didJustFinish, error }) => {
      if (didJustFinish || error) ends.push(error ?? 'finished');
    });
    const playToEnd = async (headers: Record<string, string>) => {
      const before = ends.length;
      player.replace({ uri: `${location.origin}/lesson.wav`, headers });
      player.play();
      while (ends.length === before) await new Promise((resolve) => setTimeout(resolve, 20));
      await new Promise((resolve) => setTimeout(resolve, 200)); // A second report would come now.
    };
    await playToEnd({ authorization: 'Bearer 1' });
    await playToEnd({});
    return ends;
  });

  expect(reports).toEqual(['finished', '音频加载失败，请重试。']);
  expect(unhandled).toEqual([]);
});

test('a player that fell silent by itself, or was silenced, can be moved without counting as silenced again', async ({
  page,
}) => {
  await page.route('**/lesson.wav', (route) =>
    route.fulfill({ contentType: 'audio/wav', body: buildSilence(1_000) }),
  );
  await openModules(page);
  const interruptions = await page.evaluate(async () => {
    let element = new Audio();
    globalThis.Audio = class extends Audio {
      constructor() {
        super();
        element = this;
      }
    };
    const player = modules.createPlatformAudioPlayer(`${location.origin}/lesson.wav`);
    const until = async (isReached: () => boolean) => {
      while (!isReached()) await new Promise((resolve) => setTimeout(resolve, 20));
    };
    const moveAfter = async (silence: () => unknown) => {
      player.play();
      await until(() => player.currentStatus.playing);
      await silence();
      await player.seekTo(0.2);
      await until(() => !element.seeking);
      return player.currentStatus.isInterrupted;
    };
    return [
      // As headphones do with their own key.
      await moveAfter(() => (element.pause(), until(() => player.currentStatus.isInterrupted))),
      await moveAfter(() => until(() => player.currentStatus.didJustFinish)),
    ];
  });
  expect(interruptions).toEqual([false, false]);
});

test('alerts raised together show one after another, and Escape takes the harmless way out', async ({
  page,
}) => {
  await openModules(page);
  await page.evaluate(() => {
    const choose = (choice: string) => () => (document.title += choice);
    modules.showAlert('移出我的词书？', '学习进度会保留。', [
      { text: '取消', style: 'cancel', onPress: choose('kept,') },
      { text: '移出', style: 'destructive', onPress: choose('removed,') },
    ]);
    modules.showAlert('需要重新登录', undefined, [{ text: '去登录', onPress: choose('signed in') }]);
  });

  await expect(page.getByRole('alertdialog')).toHaveAccessibleName('移出我的词书？');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('alertdialog')).toHaveAccessibleName('需要重新登录');
  await page.getByRole('button', { name: '去登录' }).click();

  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(page).toHaveTitle('kept,signed in');
});
