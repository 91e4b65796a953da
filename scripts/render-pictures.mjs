// Renders the drawings in assets/sources/ to the pictures that the application loads:
// node scripts/render-pictures.mjs [part of a name]
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { chromium } from '@playwright/test';
import { ROOT, ensureBrowser } from './setup.mjs';

const GREEN_DEEP = '#006241';

/** Widths are in pixels: three for each unit of the layout, as the sharpest phones have. */
const pictures = [
  { drawing: 'app-mark', file: 'app-icon', width: 1024, scale: 1.1, background: GREEN_DEEP },
  // Android cuts its icons to any shape inside the middle two thirds; the splash screen does the same.
  { drawing: 'app-mark', file: 'app-icon-foreground', width: 1024, scale: 0.78 },
  { drawing: 'apple-sign-in-logo-white', width: 78 },
  { drawing: 'hero-earth', width: 840 },
  { drawing: 'penguin-avatar', width: 192 },
  { drawing: 'sign-in-manor', width: 720 },
  ...readdirSync(path.join(ROOT, 'assets/sources/home-tools')).map((file) => ({
    drawing: `home-tools/${path.parse(file).name}`,
    width: 168,
  })),
];

const wanted = process.argv[2] ?? '';
const browser = await chromium.launch({ executablePath: ensureBrowser() });
const page = await browser.newPage();
for (const { drawing, file = drawing, width, scale = 1, background = 'transparent' } of pictures) {
  if (!file.includes(wanted)) continue;
  const svg = readFileSync(path.join(ROOT, `assets/sources/${drawing}.svg`), 'utf8');
  const [, across, down] = /viewBox="0 0 (\d+) (\d+)"/.exec(svg);
  await page.setViewportSize({ width, height: Math.round((width * down) / across) });
  await page.setContent(
    `<style>body{margin:0;background:${background};overflow:hidden}svg{display:block;width:100vw;transform:scale(${scale})}</style>${svg}`,
  );
  await page.screenshot({ path: path.join(ROOT, `assets/images/${file}.png`), omitBackground: true });
}
await browser.close();
