// `npm run look -- /path …`: pictures of screens at a phone's size, as `npm run e2e:build` has built them last.
// Options: --guest (don't sign in), --width=390, --full (the whole height).
import { mkdirSync } from 'node:fs';
import { chromium, type Page } from '@playwright/test';
import { serveStatic } from '../e2e/staticServer';
import { restartAt, signInAsNewLearner, startAndAgree } from '../e2e/steps';
import { startLearningServer } from '../learning-server/server';
import { ensureBrowser } from './setup.mjs';

async function look() {
  const options = process.argv.slice(2).filter((word) => word.startsWith('--'));
  const paths = process.argv.slice(2).filter((word) => !word.startsWith('--'));
  const width = Number(options.find((option) => option.startsWith('--width='))?.slice(8) ?? 390);

  const server = await startLearningServer();
  const site = await serveStatic('dist/e2e', server);
  const browser = await chromium.launch({ executablePath: ensureBrowser() });
  const page = await browser.newPage({
    viewport: { width, height: 844 },
    baseURL: site.url,
    locale: 'zh-CN',
  });
  page.on('pageerror', (error) => console.error('page error:', error.message));
  page.on('console', (message) => message.type() === 'error' && console.error('console:', message.text()));

  await startAndAgree(page);
  if (!options.includes('--guest')) await signInAsNewLearner(page, server);
  mkdirSync('dist/look', { recursive: true });
  for (const path of paths) {
    await restartAt(page, path);
    await page.waitForLoadState('networkidle');
    if (options.includes('--full')) await growToContent(page);
    const file = `dist/look/${path.replace(/[^\p{L}\d]+/gu, '-').replace(/^-|-$/g, '') || 'home'}.png`;
    await page.screenshot({ path: file });
    console.log(file);
  }
  await browser.close();
  site.close();
  await server.close();
}

/** The page itself never scrolls, its lists do. */
async function growToContent(page: Page) {
  const hiddenHeight = await page.evaluate(() =>
    Math.max(...[...document.querySelectorAll('*')].map((view) => view.scrollHeight - view.clientHeight)),
  );
  const { width, height } = page.viewportSize()!;
  await page.setViewportSize({ width, height: height + hiddenHeight });
}

void look();
