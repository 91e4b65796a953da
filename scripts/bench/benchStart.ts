import { execSync } from 'node:child_process';
import path from 'node:path';
import { chromium, type Browser, type Page } from '@playwright/test';
import { serveStatic } from '../../e2e/staticServer';
import { startAndAgree } from '../../e2e/steps';
import { startLearningServer } from '../../learning-server/server';
import { ensureBrowser } from '../setup.mjs';
import { median, printTable } from './figures';

const ROUNDS = 7;
const HOST = '127.0.0.77';

/** The application beside an empty one: what the browser loads, and how soon something is there. */
export async function benchStart(): Promise<void> {
  build('.', 'dist/bench-app');
  build('scripts/bench/empty-app', 'dist/bench-empty');

  const server = await startLearningServer({ host: HOST, port: 3000 });
  const sites = await Promise.all([
    serveStatic('dist/bench-app', HOST, 8300),
    serveStatic('dist/bench-empty', HOST, 8301),
  ]);
  const browser = await chromium.launch({ executablePath: ensureBrowser() });

  const empty: Visit[] = [];
  const consent: Visit[] = [];
  const later: Visit[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    empty.push(
      await visitFresh(browser, `http://${HOST}:8301/`, (page) => page.getByText('ready').waitFor()),
    );
    consent.push(
      await visitFresh(browser, `http://${HOST}:8300/`, (page) =>
        page.getByText('欢迎使用沐澜语舍').waitFor(),
      ),
    );
    later.push(await visitAgain(browser, `http://${HOST}:8300`));
  }

  await browser.close();
  for (const site of sites) {
    site.closeAllConnections();
    site.close();
  }
  await server.close();

  const row = (name: string, visits: Visit[]) => [
    name,
    `${Math.round(median(visits.map((visit) => visit.bytes)) / 1024)} KB`,
    `${Math.round(median(visits.map((visit) => visit.ms)))} ms`,
  ];
  printTable(`Start in the browser, median of ${ROUNDS}`, [
    ['', 'loaded', 'visible after'],
    row('empty Expo application', empty),
    row('consent screen, first start', consent),
    row('home tab, later start', later),
  ]);
}

type Visit = { bytes: number; ms: number };

function build(project: string, output: string): void {
  const cli = path.resolve('node_modules/expo/bin/cli');
  execSync(`node ${cli} export -p web --output-dir ${path.resolve(output)}`, {
    cwd: project,
    stdio: 'ignore',
  });
}

async function visitFresh(browser: Browser, url: string, untilReady: (page: Page) => Promise<void>) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  const visit = await measure(
    page,
    () => page.goto(url, { waitUntil: 'commit' }),
    () => untilReady(page),
  );
  await context.close();
  return visit;
}

async function visitAgain(browser: Browser, origin: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, baseURL: origin });
  const page = await context.newPage();
  await startAndAgree(page);
  const visit = await measure(
    page,
    () => page.reload({ waitUntil: 'commit' }),
    () => page.getByRole('button', { name: '首页' }).waitFor(),
  );
  await context.close();
  return visit;
}

async function measure(
  page: Page,
  open: () => Promise<unknown>,
  untilReady: () => Promise<void>,
): Promise<Visit> {
  let bytes = 0;
  const client = await page.context().newCDPSession(page);
  await client.send('Network.enable');
  await client.send('Network.setCacheDisabled', { cacheDisabled: true });
  client.on('Network.loadingFinished', (event) => (bytes += event.encodedDataLength));
  const began = performance.now();
  await open();
  await untilReady();
  return { bytes, ms: performance.now() - began };
}
