import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { writeCameraPicture } from './e2e/cameraPicture.mjs';
import { findBrowser, MEMORY } from './scripts/setup.mjs';

// A page, its browser and its two servers keep more than one processor busy, though not all the time.
const workers =
  Number(process.env.E2E_WORKERS) ||
  Math.max(2, Math.floor(Math.min(availableParallelism() * 0.6, MEMORY / 2)));

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers,
  timeout: 60_000,
  // On a machine that is too busy a press or a sound can come too late. `npm test` tells which test needed it.
  retries: 1,
  expect: { timeout: 15_000 },
  reporter: process.env.E2E_REPORT ? [['line'], ['json', { outputFile: process.env.E2E_REPORT }]] : 'line',
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
    launchOptions: {
      executablePath: findBrowser(),
      args: [
        '--disable-gpu',
        '--disable-quic',
        '--no-first-run',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--autoplay-policy=no-user-gesture-required',
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        `--use-file-for-fake-video-capture=${writeCameraPicture()}`,
      ],
    },
    // Of the second try alone: to trace every test takes a third of the time.
    trace: 'on-first-retry',
  },
});
