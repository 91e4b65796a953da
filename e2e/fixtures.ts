import { test as base, type Page } from '@playwright/test';
import { startLearningServer, type LearningServer } from '../learning-server/server';
import { serveStatic } from './staticServer';

const APP_PORT = 8200;

export const test = base.extend<{ server: LearningServer }, { host: string }>({
  // Storage, locks and servers are kept apart by giving each worker a name and ports of its own.
  host: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the fixtures' names from this pattern.
    async ({}, provide, worker) => {
      const site = await serveStatic(process.env.E2E_DIST ?? 'dist/e2e', '127.0.0.1', getPort(worker));
      await provide(`w${worker.parallelIndex}.localhost`);
      site.closeAllConnections();
      site.close();
    },
    { scope: 'worker' },
  ],
  /** A learning server of this test's own, with a fresh world. */
  server: [
    // eslint-disable-next-line no-empty-pattern -- as above
    async ({}, provide, test) => {
      const server = await startLearningServer({ host: '127.0.0.1', port: getPort(test) + 1 });
      await provide(server);
      await server.close();
    },
    { auto: true },
  ],
  baseURL: ({ host }, provide) => provide(`http://${host}:${APP_PORT}`),
});

function getPort({ parallelIndex }: { parallelIndex: number }): number {
  return Number(process.env.E2E_PORTS) + 2 * parallelIndex;
}

export { expect } from '@playwright/test';
export type { Page };
