// Draws the sample pictures that the stand-in server can read: npx tsx scripts/draw-sample-pictures.ts
import path from 'node:path';
import { chromium } from '@playwright/test';
import { readSamplePictures, type SamplePicture } from '../learning-server/photo/samplePictures';
import { ensureBrowser } from './setup.mjs';

const FOLDER = path.join(__dirname, '../learning-server/photo/content/pictures');

function buildPage({ key, paper, lines }: SamplePicture): string {
  const isDark = parseInt(paper.slice(1, 3), 16) < 128;
  const [title, ...rest] = lines.map(({ russian }) => `<p>${russian || '&nbsp;'}</p>`);
  const family = key === 'letter' ? "'Marck Script', cursive" : "'PT Serif', 'Noto Serif', serif";
  return `<style>
    body { margin: 0; padding: 72px 64px; background: ${paper}; color: ${isDark ? '#fff' : '#26302c'}; font: 30px/1.5 ${family} }
    p { margin: 0; white-space: pre-wrap }
    h1 { margin: 0 0 12px; font-size: 42px; line-height: 1.3 }
  </style><h1>${title}</h1>${rest.join('')}`;
}

async function draw() {
  const browser = await chromium.launch({ executablePath: ensureBrowser() });
  const page = await browser.newPage({ viewport: { width: 900, height: 600 } });
  for (const picture of readSamplePictures()) {
    await page.setContent(buildPage(picture));
    const file = path.join(FOLDER, `${picture.key}.jpg`);
    await page.screenshot({ path: file, type: 'jpeg', quality: 80, fullPage: true });
  }
  await browser.close();
}

void draw();
