import { test as base, type Page } from '@playwright/test';
import { startLearningServer, type LearningServer } from '../learning-server/server';
import { LEARNING_SERVER_PORT, serveStatic } from './staticServer';

const APP_PORT = 8200;

export const test = base.extend<{ server: LearningServer }, { host: string }>({
  // Storage, locks and servers are kept apart by giving each worker an address of its own.
  host: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the fixtures' names from this pattern.
    async ({}, provide, worker) => {
      const host = `${process.env.E2E_SUBNET}.${1 + worker.parallelIndex}`;
      const site = await serveStatic(process.env.E2E_DIST ?? 'dist/e2e', host, APP_PORT);
      await provide(host);
      site.closeAllConnections();
      site.close();
    },
    { scope: 'worker' },
  ],
  /** A learning server of this test's own, with a fresh world. */
  server: [
    async ({ host }, provide) => {
      const server = await startLearningServer({ host, port: LEARNING_SERVER_PORT });
      await provide(server);
      await server.close();
    },
    { auto: true },
  ],
  baseURL: ({ host }, provide) => provide(`http://${host}:${APP_PORT}`),
});

export { expect } from '@playwright/test';
export type { Page };
