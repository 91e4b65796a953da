import { build } from 'esbuild';
import type { Page } from './fixtures';

type Modules = typeof import('../src/audio/PageAudioCacheSession') &
  typeof import('../src/platform/sound/audioPlayer') &
  typeof import('../src/platform/files/fileStore') &
  typeof import('../src/platform/network/privacyNetwork') &
  typeof import('../src/platform/showAlert');

declare global {
  /** In a page opened by `openModules`. */
  var modules: Modules;
}

/**
 * Loads the browser variants of device services into an otherwise empty page of the application's origin:
 * jsdom has neither files nor sound, and a screen shows only a part of what they promise.
 */
export async function openModules(page: Page): Promise<void> {
  const bundle = await build({
    stdin: {
      contents: [
        'audio/PageAudioCacheSession',
        'platform/sound/audioPlayer',
        'platform/files/fileStore',
        'platform/network/privacyNetwork',
        'platform/showAlert',
      ]
        .map((name) => `export * from './src/${name}';`)
        .join('\n'),
      resolveDir: '.',
    },
    bundle: true,
    define: { __DEV__: 'true' },
    write: false,
    format: 'iife',
    globalName: 'modules',
    resolveExtensions: ['.web.ts', '.ts'],
  });
  await page.goto('/metadata.json'); // A page of the same origin that runs nothing.
  await page.addScriptTag({ content: bundle.outputFiles[0]!.text });
  await page.evaluate(() => modules.unlockPrivacyNetworkForSession());
}
