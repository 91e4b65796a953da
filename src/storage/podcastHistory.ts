import type { PlatformDatabase } from '@/platform/storage/database.types';
import { createSerialQueue } from '@/platform/serialQueue';
import { createHistoryOpener, keepNewestRows, readNextTime, replaceRow } from './historyDatabase';

export const PODCAST_HISTORY_LIMIT = 30;

/** What the history reads of a podcast. */
export type HistoryPodcast = {
  id: string;
  title: string;
  chineseTitle: string;
  durationMs: number;
  selectedVocabularyCount?: number;
  createdAt: string;
  updatedAt: string;
};

export type PodcastHistoryItem = Required<HistoryPodcast> & {
  lastPlayedAt: string;
  /** Where the learner stopped listening. */
  positionMs: number;
};

const openHistory = createHistoryOpener(
  'podcast_history',
  `
    id text primary key not null,
    title text not null,
    chinese_title text not null,
    duration_ms integer not null,
    selected_vocabulary_count integer not null,
    created_at text not null,
    updated_at text not null,
    last_played_at text not null,
    position_ms integer not null default 0`,
);

/** An episode reads its place while the list that opened it is still writing that. */
const runInTurn = createSerialQueue();

/** The last played first. */
export function getPodcastHistory(): Promise<PodcastHistoryItem[]> {
  return runInTurn(async () => readItems(await openHistory()));
}

/** Puts the podcast first, with this position in place of the stored one, and answers with the new list. */
export function savePodcastHistoryItem(
  podcast: HistoryPodcast,
  positionMs = 0,
): Promise<PodcastHistoryItem[]> {
  return runInTurn(async () => {
    const database = await openHistory();
    const item = buildPodcastHistoryItem(podcast, await readPlayTime(database), positionMs);
    await replaceRow(database, 'podcast_history', {
      id: item.id,
      title: item.title,
      chinese_title: item.chineseTitle,
      duration_ms: item.durationMs,
      selected_vocabulary_count: item.selectedVocabularyCount,
      created_at: item.createdAt,
      updated_at: item.updatedAt,
      last_played_at: item.lastPlayedAt,
      position_ms: item.positionMs,
    });
    await keepNewestRows(database, 'podcast_history', {
      timeColumn: 'last_played_at',
      limit: PODCAST_HISTORY_LIMIT,
    });
    return readItems(database);
  });
}

/** Remembers how far a podcast of the history has been heard, and answers with the new list. */
export function savePodcastPlaybackPosition(id: string, positionMs: number): Promise<PodcastHistoryItem[]> {
  return runInTurn(async () => {
    const database = await openHistory();
    await database.runAsync('update podcast_history set position_ms = ?, last_played_at = ? where id = ?', [
      clampPosition(positionMs),
      await readPlayTime(database),
      id,
    ]);
    return readItems(database);
  });
}

export function clearPodcastHistory(): Promise<void> {
  return runInTurn(async () => {
    const database = await openHistory();
    await database.runAsync('delete from podcast_history');
  });
}

export function buildPodcastHistoryItem(
  podcast: HistoryPodcast,
  lastPlayedAt = new Date().toISOString(),
  positionMs = 0,
): PodcastHistoryItem {
  const { id, title, chineseTitle, durationMs, selectedVocabularyCount = 0, createdAt, updatedAt } = podcast;
  return {
    id,
    title,
    chineseTitle,
    durationMs,
    selectedVocabularyCount,
    createdAt,
    updatedAt,
    lastPlayedAt,
    positionMs: clampPosition(positionMs, durationMs),
  };
}

async function readPlayTime(database: PlatformDatabase): Promise<string> {
  const time = await readNextTime(database, 'podcast_history', { timeColumn: 'last_played_at' });
  return new Date(time).toISOString();
}

/** A podcast whose length is not known has no end to keep to. */
function clampPosition(positionMs: number, durationMs = 0): number {
  if (!Number.isFinite(positionMs)) return 0;
  const end = Number.isFinite(durationMs) && durationMs > 0 ? durationMs : Infinity;
  return Math.min(Math.max(0, Math.floor(positionMs)), end);
}

async function readItems(database: PlatformDatabase): Promise<PodcastHistoryItem[]> {
  return database.getAllAsync(
    `select id, title, chinese_title as chineseTitle, duration_ms as durationMs,
            selected_vocabulary_count as selectedVocabularyCount, created_at as createdAt,
            updated_at as updatedAt, last_played_at as lastPlayedAt, position_ms as positionMs
     from podcast_history order by last_played_at desc, rowid desc limit ?`,
    [PODCAST_HISTORY_LIMIT],
  );
}
