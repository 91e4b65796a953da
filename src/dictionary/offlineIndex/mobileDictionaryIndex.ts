import bundledDictionary from '@assets/dictionary/mobile-dictionary-ru.db';
import { dataVersion } from '@assets/dictionary/mobile-dictionary-ru.json';
import {
  importDictionaryDatabaseFromAssetAsync,
  isOpeningSlow,
  openDictionaryIndexDatabase,
} from '@/platform/storage/dictionaryDatabase';
import type { DictionaryDatabase } from '@/platform/storage/dictionaryDatabase.types';
import { keyValueStore } from '@/platform/storage/keyValueStore';
import type { DictionarySearchResponse, DictionaryWordMatch } from '../dictionaryRecords';
import { MOBILE_DICTIONARY_INDEX_SOURCE_FILE } from '../entryTexts/dictionaryResultBlocks';
import { getDictionaryIndexStatus } from './dictionaryIndexStatus';
import {
  searchLocalChineseHeadwordPrefixes,
  searchLocalDictionaryRows,
  shouldSearchLocalChineseHeadwordIndex,
  shouldSearchLocalDictionaryIndex,
  WORD_SEARCH_LIMIT,
  type LocalDictionaryWordRow,
} from './localDictionaryQueries';
import type { LocalChineseHeadwordCandidate, LocalDictionarySearchResult } from './localDictionaryRecords';

const DATABASE_FILE_NAME = 'mobile-dictionary-index-v12.db';
const READY_VERSION_KEY = 'brisvanel.dictionaryIndex.readyVersion';

type InstallationOptions = {
  /** Called when the dictionary isn't there yet and is being written, which takes a moment. */
  onInstallStart?: () => void;
};

// One index serves the whole application.
let isDisabled = false;
let warmUp: Promise<boolean> | undefined;
let opening: Promise<DictionaryDatabase> | undefined;

/** Installs the dictionary unless it is there. Whoever asks, now or later, shares the one outcome. */
export function warmUpMobileDictionaryIndex(options: InstallationOptions = {}): Promise<boolean> {
  if (isDisabled) return Promise.resolve(false);
  return (warmUp ??= importBundledDictionaryDatabase(options));
}

export function retryMobileDictionaryIndexInitialization(
  options: InstallationOptions = {},
): Promise<boolean> {
  isDisabled = false;
  warmUp = undefined;
  opening = undefined;
  return warmUpMobileDictionaryIndex(options);
}

/** Leaves all look-ups to the server until the next start. */
export function skipMobileDictionaryIndexForCurrentProcess(): void {
  isDisabled = true;
}

async function importBundledDictionaryDatabase({ onInstallStart }: InstallationOptions): Promise<boolean> {
  // A new version of the application may bring more words.
  const check = isInstalledDictionaryDatabaseReady({ dataVersion });
  if (isOpeningSlow && (await wasReadyAtEarlierStart())) return true; // Look-ups wait for it, screens needn't.
  if (await check) return true;

  onInstallStart?.();
  try {
    await importDictionaryDatabaseFromAssetAsync(DATABASE_FILE_NAME, {
      assetId: bundledDictionary,
      forceOverwrite: true,
    });
  } catch {
    // An older dictionary, if there is one, still serves.
  }
  return isInstalledDictionaryDatabaseReady();
}

async function isInstalledDictionaryDatabaseReady(options?: { dataVersion: string }): Promise<boolean> {
  let readyVersion = '';
  try {
    const database = await openDictionaryIndexDatabase(DATABASE_FILE_NAME);
    const check = await getDictionaryIndexStatus(database, options);
    if (check.status === 'ready') readyVersion = check.installed.dataVersion;
    await database.closeAsync();
  } catch {
    // Not there, or not readable: the same to whoever asks.
  }
  if (isOpeningSlow) await keyValueStore.setItem(READY_VERSION_KEY, readyVersion).catch(() => {});
  return readyVersion !== '';
}

async function wasReadyAtEarlierStart(): Promise<boolean> {
  const readyVersion = await keyValueStore.getItem(READY_VERSION_KEY).catch(() => null);
  return readyVersion === dataVersion;
}

function getMobileDictionaryIndexDatabase(): Promise<DictionaryDatabase> {
  opening ??= warmUpMobileDictionaryIndex().then((isReady) => {
    if (!isReady) throw new Error('Mobile dictionary SQLite index is unavailable.');
    return openDictionaryIndexDatabase(DATABASE_FILE_NAME);
  });
  return opening;
}

/** Finds Russian words by their beginning, or by a spelling much like theirs. */
export async function searchInstalledLocalDictionaryIndex(
  query: string,
): Promise<LocalDictionarySearchResult> {
  if (!shouldSearchLocalDictionaryIndex(query)) return UNSUPPORTED;
  return searchIndex(async (database) => {
    const data = buildSearchResponse(query, await searchLocalDictionaryRows(database, query));
    return { status: data.matches.length > 0 ? 'hit' : 'miss', data };
  });
}

/** Finds Chinese headwords by their beginning. */
export async function searchInstalledLocalChineseHeadwords(
  query: string,
): Promise<LocalDictionarySearchResult<LocalChineseHeadwordCandidate[]>> {
  if (!shouldSearchLocalChineseHeadwordIndex(query)) return UNSUPPORTED;
  return searchIndex(async (database) => {
    const data = await searchLocalChineseHeadwordPrefixes(database, query);
    return { status: data.length > 0 ? 'hit' : 'miss', data };
  });
}

const UNSUPPORTED = { status: 'unsupported', reason: 'unsupported-query' } as const;

async function searchIndex<Data>(
  search: (database: DictionaryDatabase) => Promise<LocalDictionarySearchResult<Data>>,
): Promise<LocalDictionarySearchResult<Data>> {
  if (isDisabled) return { status: 'unavailable', reason: 'disabled-for-process' };
  let database: DictionaryDatabase;
  try {
    database = await getMobileDictionaryIndexDatabase();
  } catch (failure) {
    return { status: 'unavailable', reason: 'index-initialization-failed', error: describe(failure) };
  }
  try {
    return await search(database);
  } catch (failure) {
    return { status: 'error', error: describe(failure) };
  }
}

function describe(failure: unknown): string {
  return failure instanceof Error ? failure.message : String(failure);
}

function buildSearchResponse(query: string, rows: LocalDictionaryWordRow[]): DictionarySearchResponse {
  return {
    query: query.trim(),
    configured: true,
    source: {
      repository: 'local-mobile-dictionary-index',
      license: 'MIT',
      sourcePath: 'sqlite:mobile-dictionary-index',
      localPath: DATABASE_FILE_NAME,
    },
    totals: { matches: rows.length, phraseMatches: 0 },
    coverage: { exhaustive: rows.length < WORD_SEARCH_LIMIT },
    matches: rows.map(buildWordMatch),
    phraseMatches: [],
  };
}

function buildWordMatch(row: LocalDictionaryWordRow): DictionaryWordMatch {
  const { lemma, definitionPreview } = row;
  const sourceFile = MOBILE_DICTIONARY_INDEX_SOURCE_FILE;
  const translation = {
    source: 'BKRS',
    sourceFile,
    direction: 'ru-zh',
    headword: lemma,
    definitions: [{ text: definitionPreview ?? '' }],
    examples: [],
    references: [],
  };
  return {
    entry: {
      wordStableKey: row.wordStableKey,
      lemma,
      stress: row.stress ?? undefined,
      partOfSpeech: row.partOfSpeechLabel ?? row.partOfSpeech,
      partOfSpeechCode: row.partOfSpeech,
      sourceFile,
      attributes: {},
      forms: [],
      translations: definitionPreview ? [translation] : [],
    },
    matchedBy: row.matchedBy,
    matchedForms: [],
    matchedText: lemma,
    correctedFrom: row.correctedFrom,
    similarity: row.similarity,
  };
}
