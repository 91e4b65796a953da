import { test as base, type Page } from '@playwright/test';
import { startLearningServer, type LearningServer } from '../learning-server/server';
import { serveStatic } from './staticServer';

export const test = base.extend<{ server: LearningServer }>({
  /** A learning server of this test's own, with a fresh world. */
  server: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the fixtures' names from this pattern.
    async ({}, provide) => {
      const server = await startLearningServer();
      await provide(server);
      await server.close();
    },
    { auto: true },
  ],
  baseURL: async ({ server }, provide) => {
    const site = await serveStatic(process.env.E2E_DIST ?? 'dist/e2e', server);
    await provide(site.url);
    site.close();
  },
});

export { expect } from '@playwright/test';
export type { Page };
