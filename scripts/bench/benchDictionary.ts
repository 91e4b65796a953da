import fs from 'node:fs';
import path from 'node:path';
import initSqlJs from 'sql.js';
import type { Browser, Page } from '@playwright/test';
import { agreeAtFirstStart } from '../../e2e/steps';
import { DICTIONARY_SEARCH_DEBOUNCE_MS } from '../../src/dictionary/search/scheduleDictionarySearchQuery';
import { dataVersion } from '../../assets/dictionary/mobile-dictionary-ru.json';
import type { SqlValue } from '../../src/platform/storage/database.types';
import { buildDictionaryDatabase, DICTIONARY_DATABASE_FILE } from '../dictionary/dictionaryDatabase';
import { formatMs, median, printTable } from './figures';
import { generateDictionary } from './generateDictionary';
import { measureLookUps, type LookUpFigure } from './measureLookUps';
import { exportSite, withNewVisitor, withSites } from './sites';

const ROUNDS = 5;
const GENERATED_WORDS = 300_000;
const TYPED_TEXTS = ['к', 'про', 'книга', 'молако', '书'];
const RESULT_HEADING = /\d+ 个(匹配|候选)/;

/** Look-ups beside the bare SQL they run, and what the dictionary adds to a start; with a large one as well. */
export async function benchDictionary(appFolder: string): Promise<void> {
  exportSite('scripts/bench/dictionary-app', 'dist/bench-dictionary');
  const dictionaries = [
    { name: 'built-in', content: fs.readFileSync(DICTIONARY_DATABASE_FILE) },
    { name: `${GENERATED_WORDS / 1000},000 words`, content: await buildLargeDictionary() },
  ];

  for (const { name, content } of dictionaries) {
    printLookUps(`Look-ups in Node, ${name} dictionary`, await measureInNode(content));
    const sites = [copySite('dist/bench-dictionary', content), copySite(appFolder, content)];
    await withSites(sites, async (browser, lookUps = '', app = '') => {
      printLookUps(
        `Look-ups in the browser, ${name} dictionary`,
        await withNewVisitor(browser, lookUps, async (page) => {
          await page.goto('/');
          await page.getByText('ready').waitFor();
          return page.evaluate<LookUpFigure[]>('measureInstalledDictionary()');
        }),
      );
      await benchVisits(browser, app, name);
    });
  }
}

/** What a learner waits for, at the first start and at later ones. */
async function benchVisits(browser: Browser, app: string, dictionary: string): Promise<void> {
  const figures = { installation: [] as number[], start: [] as number[], search: [] as number[] };
  const rows: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    await withNewVisitor(browser, app, async (page) => {
      const home = page.getByRole('button', { name: '首页' });
      await agreeAtFirstStart(page);
      figures.installation.push(await measure(() => home.waitFor()));
      figures.start.push(
        await measure(async () => {
          await page.reload({ waitUntil: 'commit' });
          await home.waitFor();
        }),
      );
      figures.search.push(
        await measure(async () => {
          await page.goto('/dictionary-search?q=книга', { waitUntil: 'commit' });
          await page.getByText(RESULT_HEADING).waitFor();
        }),
      );
      for (const text of TYPED_TEXTS) rows.push(await measureRows(page, text));
    });
  }
  printTable(`The application with the ${dictionary} dictionary, median of ${ROUNDS}`, [
    ['', 'visible after'],
    ['home tab after agreeing, with installation', formatMs(median(figures.installation))],
    ['home tab, later start', formatMs(median(figures.start))],
    ['a word looked up by address, later start', formatMs(median(figures.search))],
    ['results after a key press, without the debounce', formatMs(median(rows))],
  ]);
}

/** From the key press to the frame that shows the results. */
async function measureRows(page: Page, text: string): Promise<number> {
  const field = page.getByRole('textbox');
  await field.fill('');
  const shown = page.evaluate<number>(`new Promise((resolve) => {
    const schedule = window.setTimeout;
    window.setTimeout = (run, delay, ...rest) =>
      schedule(run, delay === ${DICTIONARY_SEARCH_DEBOUNCE_MS} ? 0 : delay, ...rest);
    addEventListener('input', ({ timeStamp }) => {
      const look = () => {
        if (!${RESULT_HEADING}.test(document.body.innerText)) return requestAnimationFrame(look);
        window.setTimeout = schedule;
        resolve(performance.now() - timeStamp);
      };
      requestAnimationFrame(look);
    }, { once: true, capture: true });
  })`);
  await field.fill(text);
  return shown;
}

async function buildLargeDictionary(): Promise<Uint8Array> {
  const { file } = await buildDictionaryDatabase(generateDictionary(GENERATED_WORDS));
  const { Database } = await initSqlJs();
  const database = new Database(file);
  // The application keeps only the version that it ships with.
  database.run(`update dictionary_index_meta set value = ? where key = 'dataVersion'`, [dataVersion]);
  return database.export();
}

/** The same application with another dictionary built in. */
function copySite(folder: string, dictionary: Uint8Array): string {
  const copy = `${folder}-copy`;
  fs.rmSync(copy, { recursive: true, force: true });
  fs.cpSync(folder, copy, { recursive: true });
  const files = fs.readdirSync(copy, { recursive: true, encoding: 'utf8' });
  const builtIn = files.find((name) => name.endsWith('.db'))!;
  fs.writeFileSync(path.join(copy, builtIn), dictionary);
  return copy;
}

async function measureInNode(content: Uint8Array): Promise<LookUpFigure[]> {
  const { Database } = await initSqlJs();
  const database = new Database(content);
  return measureLookUps({
    async getAllAsync<Row>(sql: string, params: SqlValue[] = []) {
      const statement = database.prepare(sql, params);
      const rows: Row[] = [];
      while (statement.step()) rows.push(statement.getAsObject() as Row);
      statement.free();
      return rows;
    },
  });
}

async function measure(run: () => Promise<unknown>): Promise<number> {
  const began = performance.now();
  await run();
  return performance.now() - began;
}

function printLookUps(title: string, figures: LookUpFigure[]): void {
  printTable(title, [
    ['', 'look-up', 'bare SQL', 'ratio'],
    ...figures.map(({ kind, lookUpMs, sqlMs }) => [
      kind,
      formatMs(lookUpMs),
      formatMs(sqlMs),
      (lookUpMs / sqlMs).toFixed(2),
    ]),
  ]);
}
