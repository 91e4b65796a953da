import { isRecord } from '@/contracts';
import { createSerialQueue } from '@/platform/serialQueue';
import { getNextTime } from './historyDatabase';
import { getDefaultPreferenceStorage } from './preferenceStorage';

export const RUSSIAN_NEWS_HISTORY_LIMIT = 20;

const STORAGE_KEY = 'brisvanel.russianNews.articleHistory';

/** What the history reads of a news article. */
export type HistoryNewsArticle = {
  id: string;
  title: string;
  plainTextPreview: string;
  publishedAt: string;
  titleTranslation?: string | null;
  summary?: string | null;
  sourceAuthor?: string | null;
  sourcePublishedAt?: string | null;
  sourceSite?: string | null;
};

export type RussianNewsHistoryItem = {
  [Field in keyof HistoryNewsArticle]-?: Exclude<HistoryNewsArticle[Field], undefined>;
} & { viewedAt: string };

/** Two saves at once would lose one. */
const inTurn = createSerialQueue();

/** The last opened first. */
export async function getRussianNewsHistory(): Promise<RussianNewsHistoryItem[]> {
  try {
    const storage = await getDefaultPreferenceStorage();
    const stored: unknown = JSON.parse((await storage?.getItem(STORAGE_KEY)) || '[]');
    return Array.isArray(stored) ? stored.filter(isItem) : [];
  } catch {
    return [];
  }
}

/** Puts the article first and answers with the new list. */
export function saveRussianNewsHistoryItem(article: HistoryNewsArticle): Promise<RussianNewsHistoryItem[]> {
  return inTurn(async () => {
    const earlier = await getRussianNewsHistory();
    const viewedAt = new Date(getNextTime(earlier.map((item) => item.viewedAt))).toISOString();
    const items = upsertRussianNewsHistoryItem(earlier, buildRussianNewsHistoryItem(article, viewedAt));
    const storage = await getDefaultPreferenceStorage();
    // The storage may be full. The list just opened is right, the next one goes without this article.
    await storage?.setItem(STORAGE_KEY, JSON.stringify(items)).catch(() => {});
    return items;
  });
}

export function clearRussianNewsHistory(): Promise<void> {
  return inTurn(async () => (await getDefaultPreferenceStorage())?.removeItem(STORAGE_KEY));
}

export function buildRussianNewsHistoryItem(
  article: HistoryNewsArticle,
  viewedAt = new Date().toISOString(),
): RussianNewsHistoryItem {
  return {
    id: article.id,
    plainTextPreview: article.plainTextPreview,
    publishedAt: article.publishedAt,
    sourceAuthor: article.sourceAuthor ?? null,
    sourcePublishedAt: article.sourcePublishedAt ?? null,
    sourceSite: article.sourceSite ?? null,
    summary: article.summary ?? null,
    title: article.title,
    titleTranslation: article.titleTranslation ?? null,
    viewedAt,
  };
}

export function upsertRussianNewsHistoryItem(
  list: RussianNewsHistoryItem[],
  item: RussianNewsHistoryItem,
  limit = RUSSIAN_NEWS_HISTORY_LIMIT,
): RussianNewsHistoryItem[] {
  const others = list
    .filter((other) => other.id !== item.id)
    .sort((a, b) => Date.parse(b.viewedAt) - Date.parse(a.viewedAt));
  return [item, ...others].slice(0, limit);
}

/** One unreadable entry must not cost the learner the others. */
function isItem(stored: unknown): stored is RussianNewsHistoryItem {
  if (!isRecord(stored)) return false;
  const { id, title, plainTextPreview, publishedAt, viewedAt } = stored;
  return [id, title, plainTextPreview, publishedAt, viewedAt].every((text) => typeof text === 'string');
}
