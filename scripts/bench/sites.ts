import { execSync } from 'node:child_process';
import path from 'node:path';
import { chromium, type Browser, type Page } from '@playwright/test';
import { LEARNING_SERVER_PORT, serveStatic } from '../../e2e/staticServer';
import { startLearningServer } from '../../learning-server/server';
import { ensureBrowser } from '../setup.mjs';

const HOST = '127.0.0.77';

/** Exports the browser build of an application. */
export function exportSite(project: string, output: string): void {
  const cli = path.resolve('node_modules/expo/bin/cli');
  execSync(`node ${cli} export -p web --output-dir ${path.resolve(output)}`, {
    cwd: project,
    stdio: 'ignore',
    env: { ...process.env, EXPO_PUBLIC_API_PORT: String(LEARNING_SERVER_PORT) },
  });
}

/** Serves exported applications, each at an address of its own, with a learning server beside them. */
export async function withSites(
  folders: string[],
  visit: (browser: Browser, ...addresses: string[]) => Promise<void>,
): Promise<void> {
  const server = await startLearningServer({ host: HOST, port: LEARNING_SERVER_PORT });
  const sites = await Promise.all(folders.map((folder, place) => serveStatic(folder, HOST, 8300 + place)));
  const browser = await chromium.launch({ executablePath: ensureBrowser() });
  try {
    await visit(browser, ...folders.map((_, place) => `http://${HOST}:${8300 + place}`));
  } finally {
    await browser.close();
    for (const site of sites) {
      site.closeAllConnections();
      site.close();
    }
    await server.close();
  }
}

/** Opens a page that remembers nothing of earlier visits. */
export async function withNewVisitor<Result>(
  browser: Browser,
  address: string,
  visit: (page: Page) => Promise<Result>,
): Promise<Result> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, baseURL: address });
  const result = await visit(await context.newPage());
  await context.close();
  return result;
}
