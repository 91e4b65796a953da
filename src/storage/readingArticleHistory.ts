import type { PlatformDatabase } from '@/platform/storage/database.types';
import {
  addMissingColumns,
  createHistoryOpener,
  keepNewestRows,
  readNextTime,
  replaceRow,
} from './historyDatabase';

export const READING_ARTICLE_HISTORY_LIMIT = 20;

/** What the history reads of an article. */
export type HistoryReadingArticle = {
  id: string;
  title: string;
  summary?: string | null;
  plainTextPreview: string;
  publishedAt: string;
  wordCount?: number;
  tags?: string[];
};

export type ReadingArticleHistoryItem = {
  id: string;
  title: string;
  summary: string | null;
  plainTextPreview: string;
  publishedAt: string;
  wordCount?: number;
  /** Not stored: always empty in what the history gives back. */
  tags: string[];
  viewedAt: string;
};

const openHistory = createHistoryOpener(
  'reading_article_history',
  `
    id text primary key not null,
    title text not null,
    summary text,
    plain_text_preview text not null,
    word_count integer,
    published_at text not null,
    viewed_at text not null`,
  (database) => addMissingColumns(database, 'reading_article_history', { word_count: 'integer' }),
);

/** The last opened first. */
export async function getReadingArticleHistory(): Promise<ReadingArticleHistoryItem[]> {
  return readItems(await openHistory());
}

/** Puts the article first and answers with the new list. */
export async function saveReadingArticleHistoryItem(
  article: HistoryReadingArticle,
): Promise<ReadingArticleHistoryItem[]> {
  const database = await openHistory();
  const time = await readNextTime(database, 'reading_article_history', { timeColumn: 'viewed_at' });
  const item = buildReadingArticleHistoryItem(article, new Date(time).toISOString());
  await replaceRow(database, 'reading_article_history', {
    id: item.id,
    title: item.title,
    summary: item.summary,
    plain_text_preview: item.plainTextPreview,
    word_count: item.wordCount ?? null,
    published_at: item.publishedAt,
    viewed_at: item.viewedAt,
  });
  await keepNewestRows(database, 'reading_article_history', {
    timeColumn: 'viewed_at',
    limit: READING_ARTICLE_HISTORY_LIMIT,
  });
  return readItems(database);
}

export async function clearReadingArticleHistory(): Promise<void> {
  const database = await openHistory();
  await database.runAsync('delete from reading_article_history');
}

export function buildReadingArticleHistoryItem(
  article: HistoryReadingArticle,
  viewedAt = new Date().toISOString(),
): ReadingArticleHistoryItem {
  const { id, title, summary, plainTextPreview, publishedAt, wordCount, tags } = article;
  return {
    id,
    title,
    summary: summary ?? null,
    plainTextPreview,
    publishedAt,
    wordCount,
    tags: tags ?? [],
    viewedAt,
  };
}

type ItemRow = Omit<ReadingArticleHistoryItem, 'wordCount' | 'tags'> & { wordCount: number | null };

async function readItems(database: PlatformDatabase): Promise<ReadingArticleHistoryItem[]> {
  const rows = await database.getAllAsync<ItemRow>(
    `select id, title, summary, plain_text_preview as plainTextPreview, word_count as wordCount,
            published_at as publishedAt, viewed_at as viewedAt
     from reading_article_history order by viewed_at desc, rowid desc limit ?`,
    [READING_ARTICLE_HISTORY_LIMIT],
  );
  return rows.map((row) => ({ ...row, wordCount: row.wordCount ?? undefined, tags: [] }));
}
