import type { Page } from '@playwright/test';
import { startAndAgree } from '../../e2e/steps';
import { formatMs, median, printTable } from './figures';
import { exportSite, withNewVisitor, withSites } from './sites';

const ROUNDS = 7;

/** The application beside an empty one: what the browser loads, and how soon something is there. */
export async function benchStart(appFolder: string): Promise<void> {
  exportSite('scripts/bench/empty-app', 'dist/bench-empty');
  const empty: Visit[] = [];
  const consent: Visit[] = [];
  const later: Visit[] = [];

  await withSites([appFolder, 'dist/bench-empty'], async (browser, app = '', emptyApp = '') => {
    for (let round = 0; round < ROUNDS; round += 1) {
      empty.push(
        await withNewVisitor(browser, emptyApp, (page) =>
          measure(page, open, () => page.getByText('ready').waitFor()),
        ),
      );
      consent.push(
        await withNewVisitor(browser, app, (page) =>
          measure(page, open, () => page.getByText('欢迎使用沐澜语舍').waitFor()),
        ),
      );
      later.push(
        await withNewVisitor(browser, app, async (page) => {
          await startAndAgree(page);
          return measure(page, reload, () => page.getByText('常用功能').waitFor());
        }),
      );
    }
  });

  const row = (name: string, visits: Visit[]) => [
    name,
    formatKb(visits.map((visit) => visit.loadedBytes)),
    formatKb(visits.map((visit) => visit.runBytes)),
    formatMs(median(visits.map((visit) => visit.ms))),
  ];
  printTable(`Start in the browser, median of ${ROUNDS}`, [
    ['', 'loaded', 'of that run', 'visible after'],
    row('empty Expo application', empty),
    row('consent screen, first start', consent),
    row('home tab, later start', later),
  ]);
}

type Visit = { loadedBytes: number; runBytes: number; ms: number };

const formatKb = (sizes: number[]) => `${Math.round(median(sizes) / 1024)} KB`;

const open = (page: Page) => page.goto('/', { waitUntil: 'commit' });
const reload = (page: Page) => page.reload({ waitUntil: 'commit' });

/** Metro hands each module to `__d`, and runs it when it is first imported. */
const COUNT_RUN_MODULES = `
  globalThis.runBytes = 0;
  let define;
  Object.defineProperty(globalThis, '__d', {
    get: () => define,
    set: (original) => {
      define = (run, ...rest) =>
        original(function (...parts) {
          runBytes += run.toString().length;
          return run.apply(this, parts);
        }, ...rest);
    },
  });`;

async function measure(
  page: Page,
  begin: (page: Page) => Promise<unknown>,
  untilReady: () => Promise<void>,
): Promise<Visit> {
  let loadedBytes = 0;
  await page.addInitScript(COUNT_RUN_MODULES);
  const client = await page.context().newCDPSession(page);
  await client.send('Network.enable');
  await client.send('Network.setCacheDisabled', { cacheDisabled: true });
  client.on('Network.loadingFinished', (event) => (loadedBytes += event.encodedDataLength));
  const began = performance.now();
  await begin(page);
  await untilReady();
  const ms = performance.now() - began;
  return { loadedBytes, runBytes: await page.evaluate('runBytes'), ms };
}
