import type { LearningServer } from '../learning-server/server';
import { expect, test } from './fixtures';
import { openModules } from './modules';

/** Where the server keeps the speech of a word. */
async function findSpeech({ apiBaseUrl, world }: LearningServer, lemma: string): Promise<string> {
  const [word] = world.dictionary.words.findByLemma(lemma);
  const response = await fetch(`${apiBaseUrl}/tts/assets/resolve`, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${world.learners.signIn(world.learners.add().learner)}`,
      'content-type': 'application/json',
    },
    body: JSON.stringify({ sourceType: 'dictionary_word', stableKey: word?.key }),
  });
  return ((await response.json()) as { playbackUrl: string }).playbackUrl;
}

test('the server speaks; its speech becomes a file that plays, and goes with the page', async ({
  page,
  server,
}) => {
  const sourceUri = await findSpeech(server, 'молоко');
  await openModules(page);

  const heard = await page.evaluate(async (uri) => {
    const session = new modules.PageAudioCacheSession();
    const file = await session.download({ cacheKey: 'milk', sourceUri: uri });
    const player = modules.createPlatformAudioPlayer(file);
    await new Promise<void>((resolve, reject) => {
      player.addListener('playbackStatusUpdate', ({ didJustFinish, error }) => {
        if (error) reject(new Error(error));
        if (didJustFinish) resolve();
      });
      player.play();
    });
    const { duration } = player.currentStatus;
    await session.dispose(); // The player still holds the file.
    const directory = file.replace(/[^/]+$/, '');
    return { duration, isLeft: (await modules.getFileInfo(directory)).exists };
  }, sourceUri);

  expect(heard.duration).toBeGreaterThan(0.3);
  expect(heard.duration).toBeLessThan(1.5);
  expect(heard.isLeft).toBe(false);
});

test('a page that closes in the middle of a download leaves no half file', async ({ page }) => {
  await openModules(page);
  const outcome = await page.evaluate(async () => {
    const half = new ReadableStream({ start: (body) => body.enqueue(new Uint8Array(1000)) });
    globalThis.fetch = async () => new Response(half, { headers: { 'content-length': '2000' } });
    const session = new modules.PageAudioCacheSession();
    let download: Promise<string> | undefined;
    await new Promise((resolve) => {
      download = session
        .download({ cacheKey: 'a', sourceUri: 'https://store/a.mp3', onProgress: resolve })
        .catch(String);
    });
    await session.dispose();

    const cache = await (await navigator.storage.getDirectory()).getDirectoryHandle('cache');
    const left: string[] = [];
    for await (const name of (await cache.getDirectoryHandle('learning-audio')).keys()) left.push(name);
    return { failure: await download, left };
  });
  expect(outcome).toEqual({ failure: 'Error: audio-cache-session-disposed', left: [] });
});
