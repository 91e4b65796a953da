import {
  searchLocalChineseHeadwordPrefixes,
  searchLocalDictionaryRows,
} from '../../src/dictionary/offlineIndex/localDictionaryQueries';
import type { DictionaryDatabase } from '../../src/platform/storage/dictionaryDatabase.types';
import { median } from './figures';

type ReadableDatabase = Pick<DictionaryDatabase, 'getAllAsync'>;
type Statement = Parameters<ReadableDatabase['getAllAsync']>;

/** Milliseconds for one look-up of the application, and for the bare SQL that it runs. */
export type LookUpFigure = { kind: string; lookUpMs: number; sqlMs: number };

const LOOK_UPS = [
  { kind: 'one letter', search: searchLocalDictionaryRows, texts: ['п', 'к', 'с', 'в', 'м'] },
  {
    kind: 'beginning of a word',
    search: searchLocalDictionaryRows,
    texts: ['кни', 'при', 'молок', 'город', 'учи'],
  },
  {
    kind: 'misspelled word',
    search: searchLocalDictionaryRows,
    texts: ['молщко', 'собщка', 'привщт', 'прощрамма'],
  },
  {
    kind: 'Chinese word',
    search: searchLocalChineseHeadwordPrefixes,
    texts: ['你', '不', '大', '学习', '书'],
  },
];

const ROUNDS = 15;
/** Browsers round the time to a tenth of a millisecond. */
const REPEATS = 10;

export async function measureLookUps(database: ReadableDatabase): Promise<LookUpFigure[]> {
  const figures: LookUpFigure[] = [];
  for (const { kind, search, texts } of LOOK_UPS) {
    const statements = await listStatements(database, (recorder) =>
      runAll(texts, (text) => search(recorder, text)),
    );
    const lookUpTimes: number[] = [];
    const sqlTimes: number[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      lookUpTimes.push(await measure(() => runAll(texts, (text) => search(database, text))));
      sqlTimes.push(
        await measure(() => runAll(statements, (statement) => database.getAllAsync(...statement))),
      );
    }
    figures.push({
      kind,
      lookUpMs: median(lookUpTimes) / texts.length,
      sqlMs: median(sqlTimes) / texts.length,
    });
  }
  return figures;
}

async function listStatements(
  database: ReadableDatabase,
  run: (recorder: ReadableDatabase) => Promise<void>,
): Promise<Statement[]> {
  const statements: Statement[] = [];
  await run({
    getAllAsync: (...statement) => {
      statements.push(statement);
      return database.getAllAsync(...statement);
    },
  });
  return statements;
}

async function runAll<Item>(items: Item[], run: (item: Item) => Promise<unknown>): Promise<void> {
  for (const item of items) await run(item);
}

async function measure(run: () => Promise<void>): Promise<number> {
  const began = performance.now();
  for (let time = 0; time < REPEATS; time += 1) await run();
  return (performance.now() - began) / REPEATS;
}
