import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { writeCameraPicture } from './e2e/cameraPicture.mjs';
import { findBrowser } from './scripts/setup.mjs';

// A page, its browser and its two servers keep more than one processor busy, though not all the time.
const workers = Number(process.env.E2E_WORKERS) || Math.max(2, Math.floor(availableParallelism() * 0.6));

// Runs side by side, in several checkouts too, must not share ports.
const ports = Number((process.env.E2E_PORTS ??= String(20_000 + (process.pid % 400) * 100)));
/** Each worker's browser finds the application and its server under a name of their own, at the usual ports. */
const names = Array.from({ length: workers }, (_, worker) => [
  `MAP w${worker}.localhost:8200 127.0.0.1:${ports + 2 * worker}`,
  `MAP w${worker}.localhost:3100 127.0.0.1:${ports + 2 * worker + 1}`,
]).flat();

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
        `--host-resolver-rules=${names.join(', ')}`,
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
