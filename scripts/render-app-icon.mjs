// Renders assets/sources/app-mark.svg to the pictures that the builds need: node scripts/render-app-icon.mjs
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { chromium } from '@playwright/test';
import { ROOT, ensureBrowser } from './setup.mjs';

const SIZE_PX = 1024;
const GREEN_DEEP = '#006241';
const pictures = [
  { file: 'app-icon.png', background: GREEN_DEEP, scale: 1.1 },
  // Android cuts its icons to any shape inside the middle two thirds; the splash screen does the same.
  { file: 'app-icon-foreground.png', background: 'transparent', scale: 0.78 },
];

const mark = readFileSync(path.join(ROOT, 'assets/sources/app-mark.svg'), 'utf8');
const browser = await chromium.launch({ executablePath: ensureBrowser() });
const page = await browser.newPage({ viewport: { width: SIZE_PX, height: SIZE_PX } });
for (const { file, background, scale } of pictures) {
  await page.setContent(
    `<body style="margin:0;background:${background};overflow:hidden"><div style="transform:scale(${scale})">${mark}</div>`,
  );
  await page.screenshot({ path: path.join(ROOT, 'assets/images', file), omitBackground: true });
}
await browser.close();
