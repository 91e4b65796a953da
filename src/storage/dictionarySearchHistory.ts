import type { PlatformDatabase } from '@/platform/storage/database.types';
import { createHistoryOpener, keepNewestRows, readNextTime, replaceRow } from './historyDatabase';

export const DICTIONARY_SEARCH_HISTORY_LIMIT = 20;
export const DICTIONARY_SEARCH_EMPTY_SUBTITLE = '暂无简明释义 · 点开查看';

/** What the word's page needs to open again. */
export type HistoryRouteParams = {
  paradigmId: string;
  partOfSpeech: string;
  q: string;
  sourceFile: string;
  /** Empty for a word of the offline index: its own keys mean nothing to the server. */
  wordStableKey: string;
};

/** What the history reads of a phrase match. The rest is kept as it came. */
export type HistoryPhraseMatch = {
  phraseStableKey: string;
  text: string;
  normalizedText: string;
  definitionPreview?: string | null;
  correctedFrom?: string;
};

type ItemPayload =
  | { kind: 'word'; routeParams: HistoryRouteParams }
  | { kind: 'phrase'; phraseMatch: HistoryPhraseMatch }
  | { kind: 'chinese'; query: string };

/** Something the learner has looked up and opened. */
export type DictionarySearchHistoryItem = ItemPayload & {
  /** One entry, however it was found, has one key and so one place in the list. */
  dedupeKey: string;
  lemma: string;
  partOfSpeechLabel: string;
  subtitle: string;
  /** Milliseconds since the epoch. */
  updatedAt: number;
};

const openHistory = createHistoryOpener(
  'dictionary_search_history',
  `
    dedupe_key text primary key not null,
    lemma text not null,
    part_of_speech_label text not null,
    subtitle text not null,
    route_params_json text not null,
    updated_at integer not null`,
);

/** The newest first. */
export async function getDictionarySearchHistory(): Promise<DictionarySearchHistoryItem[]> {
  return readItems(await openHistory());
}

/** Takes what the builders below give, and answers with the new list. */
export async function saveDictionarySearchHistoryItem(
  item: DictionarySearchHistoryItem,
): Promise<DictionarySearchHistoryItem[]> {
  const database = await openHistory();
  await replaceRow(database, 'dictionary_search_history', {
    dedupe_key: item.dedupeKey,
    lemma: item.lemma,
    part_of_speech_label: item.partOfSpeechLabel,
    subtitle: item.subtitle,
    route_params_json: JSON.stringify(pickPayload(item)),
    updated_at: await readNextTime(database, 'dictionary_search_history', {
      timeColumn: 'updated_at',
      now: item.updatedAt,
    }),
  });
  await keepNewestRows(database, 'dictionary_search_history', {
    timeColumn: 'updated_at',
    limit: DICTIONARY_SEARCH_HISTORY_LIMIT,
  });
  return readItems(database);
}

export async function clearDictionarySearchHistory(): Promise<void> {
  const database = await openHistory();
  await database.runAsync('delete from dictionary_search_history');
}

export function buildDictionarySearchHistoryItem({
  lemma,
  partOfSpeechLabel,
  routeParams,
  subtitle,
  updatedAt = Date.now(),
}: {
  lemma: string;
  partOfSpeechLabel: string;
  routeParams: HistoryRouteParams;
  subtitle: string;
  updatedAt?: number;
}): DictionarySearchHistoryItem {
  const cleanParams = cleanRouteParams(routeParams);
  const { paradigmId, partOfSpeech, sourceFile, wordStableKey } = cleanParams;
  return {
    kind: 'word',
    dedupeKey: wordStableKey
      ? `stable:${wordStableKey}`
      : `route:${[lemma, partOfSpeech, sourceFile, paradigmId].map(foldRussian).join(':')}`,
    lemma: lemma.trim(),
    partOfSpeechLabel: partOfSpeechLabel.trim(),
    subtitle: normalizeSubtitle(subtitle),
    routeParams: cleanParams,
    updatedAt,
  };
}

export function buildDictionaryPhraseSearchHistoryItem(
  match: HistoryPhraseMatch,
  updatedAt = Date.now(),
): DictionarySearchHistoryItem {
  const { correctedFrom, ...rest } = match;
  const phraseMatch = {
    ...rest,
    phraseStableKey: match.phraseStableKey.trim(),
    text: match.text.trim(),
    normalizedText: match.normalizedText.trim(),
    definitionPreview: match.definitionPreview?.trim() || null,
    ...(correctedFrom?.trim() && { correctedFrom: correctedFrom.trim() }),
  };
  return {
    kind: 'phrase',
    dedupeKey: `phrase:${phraseMatch.phraseStableKey}`,
    lemma: phraseMatch.text,
    partOfSpeechLabel: '短语',
    subtitle: normalizeSubtitle(phraseMatch.definitionPreview ?? ''),
    phraseMatch,
    updatedAt,
  };
}

export function buildDictionaryChineseSearchHistoryItem(
  query: string,
  updatedAt = Date.now(),
): DictionarySearchHistoryItem {
  // Copied text may hold compatibility forms of a character, which look the same and match nothing.
  const cleanQuery = query.normalize('NFKC').trim();
  return {
    kind: 'chinese',
    dedupeKey: `chinese:${cleanQuery}`,
    lemma: cleanQuery,
    partOfSpeechLabel: '中文查询',
    subtitle: '汉俄词典',
    query: cleanQuery,
    updatedAt,
  };
}

/** Brings an item that an earlier version has stored to the form the builders give today. */
export function normalizeDictionarySearchHistoryItem(
  item: DictionarySearchHistoryItem,
): DictionarySearchHistoryItem {
  switch (item.kind) {
    case 'chinese':
      return buildDictionaryChineseSearchHistoryItem(item.query, item.updatedAt);
    case 'phrase':
      return buildDictionaryPhraseSearchHistoryItem(item.phraseMatch, item.updatedAt);
    case 'word':
      return { ...buildDictionarySearchHistoryItem(item), dedupeKey: item.dedupeKey };
  }
}

type ItemRow = Omit<DictionarySearchHistoryItem, 'kind'> & { payload: string };

async function readItems(database: PlatformDatabase): Promise<DictionarySearchHistoryItem[]> {
  const rows = await database.getAllAsync<ItemRow>(
    `select dedupe_key as dedupeKey, lemma, part_of_speech_label as partOfSpeechLabel, subtitle,
            updated_at as updatedAt, route_params_json as payload
     from dictionary_search_history order by updated_at desc, rowid desc limit ?`,
    [DICTIONARY_SEARCH_HISTORY_LIMIT],
  );
  return rows.flatMap(({ payload, ...columns }) => {
    try {
      return normalizeDictionarySearchHistoryItem({ ...columns, ...parsePayload(payload) });
    } catch {
      return []; // One unreadable row must not cost the learner the others.
    }
  });
}

function pickPayload(item: DictionarySearchHistoryItem): ItemPayload {
  switch (item.kind) {
    case 'chinese':
      return { kind: 'chinese', query: item.query };
    case 'phrase':
      return { kind: 'phrase', phraseMatch: item.phraseMatch };
    case 'word':
      return { kind: 'word', routeParams: item.routeParams };
  }
}

function parsePayload(text: string): ItemPayload {
  const payload = JSON.parse(text);
  if (payload.kind === 'chinese' || payload.kind === 'phrase' || payload.kind === 'word') return payload;
  // Early versions knew words only and stored their route parameters bare.
  return { kind: 'word', routeParams: payload };
}

function cleanRouteParams(params: HistoryRouteParams): HistoryRouteParams {
  const wordStableKey = params.wordStableKey.trim();
  return {
    paradigmId: params.paradigmId.trim(),
    partOfSpeech: params.partOfSpeech.trim(),
    q: params.q.trim(),
    sourceFile: params.sourceFile.trim(),
    wordStableKey: wordStableKey.startsWith('local:') ? '' : wordStableKey,
  };
}

function foldRussian(text: string): string {
  return text.trim().toLowerCase().replaceAll('ё', 'е');
}

/** "释义命中 · …" says how the search came to the word; the history shows only "释义 · …". */
function normalizeSubtitle(text: string): string {
  const subtitle = text.trim().replace(/^(词形|词性|释义)命中(?=$|\s*·)/, '$1');
  return subtitle || DICTIONARY_SEARCH_EMPTY_SUBTITLE;
}
