import { execFileSync } from 'node:child_process';
import path from 'node:path';
import { chromium, type Browser, type Page } from '@playwright/test';
import { serveStatic } from '../../e2e/staticServer';
import { startLearningServer } from '../../learning-server/server';
import { ensureBrowser } from '../setup.mjs';

/** Exports the browser build of an application. */
export function exportSite(project: string, output: string): void {
  const settings = `--env-file=${path.resolve('e2e/build.env')}`;
  const cli = path.resolve('node_modules/expo/bin/cli');
  const args = [settings, cli, 'export', '-p', 'web', '--output-dir', path.resolve(output)];
  execFileSync(process.execPath, args, { cwd: project, stdio: 'ignore' });
}

/** Serves exported applications, each at an address of its own, with a learning server beside them. */
export async function withSites(
  folders: string[],
  visit: (browser: Browser, ...addresses: string[]) => Promise<void>,
): Promise<void> {
  const server = await startLearningServer();
  const sites = await Promise.all(folders.map((folder) => serveStatic(folder, server)));
  const browser = await chromium.launch({ executablePath: ensureBrowser() });
  try {
    await visit(browser, ...sites.map(({ url }) => url));
  } finally {
    await browser.close();
    for (const site of sites) site.close();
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
