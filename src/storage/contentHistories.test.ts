import { openPlatformDatabaseAsync } from '@/platform/database';
import {
  buildPodcastHistoryItem,
  savePodcastHistoryItem,
  savePodcastPlaybackPosition,
} from './podcastHistory';
import { getReadingArticleHistory, saveReadingArticleHistoryItem } from './readingArticleHistory';
import { saveRussianNewsHistoryItem } from './russianNewsHistory';

const article = (id: string) => ({
  id,
  title: 'Весна',
  plainTextPreview: 'Наступила весна.',
  publishedAt: '2026-03-01',
});

const podcast = (id: string, durationMs = 60_000) => ({
  id,
  title: 'Погода',
  chineseTitle: '天气',
  durationMs,
  selectedVocabularyCount: 5,
  createdAt: '2026-03-01',
  updatedAt: '2026-03-02',
});

const getIds = (items: { id: string }[]) => items.map((item) => item.id);

test('a reading history of an early version gains its new column and keeps its articles', async () => {
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  await database.execAsync(`
    create table reading_article_history (
      id text primary key not null, title text not null, summary text, plain_text_preview text not null,
      published_at text not null, viewed_at text not null
    );
    insert into reading_article_history values ('old', 'Зима', null, 'Снег.', '2025', '2025')`);

  await saveReadingArticleHistoryItem({ ...article('new'), wordCount: 90, tags: ['B1'] });

  expect(await getReadingArticleHistory()).toMatchObject([
    { id: 'new', wordCount: 90, tags: [] },
    { id: 'old', wordCount: undefined, tags: [] },
  ]);
});

test.each([
  {
    history: 'reading articles',
    save: (id: string) => saveReadingArticleHistoryItem(article(id)),
    limit: 20,
  },
  { history: 'news', save: (id: string) => saveRussianNewsHistoryItem(article(id)), limit: 20 },
  { history: 'podcasts', save: (id: string) => savePodcastHistoryItem(podcast(id)), limit: 30 },
])('of $history the last $limit stay, the last opened first', async ({ save, limit }) => {
  for (let place = 0; place <= limit; place += 1) await save(String(place));

  const ids = getIds(await save('5'));

  expect(ids).toHaveLength(limit);
  expect(ids.slice(0, 2)).toEqual(['5', String(limit)]);
  expect(ids).not.toContain('0');
});

test('a podcast remembers its position and moves to the front', async () => {
  await savePodcastHistoryItem(podcast('one'));
  await savePodcastHistoryItem(podcast('two'));

  const [first] = await savePodcastPlaybackPosition('one', 90_000.7);
  expect(first).toMatchObject({ id: 'one', positionMs: 90_000 });

  const ids = getIds(await savePodcastPlaybackPosition('never heard', 5000));
  expect(ids).not.toContain('never heard');
});

test.each([
  { positionMs: 90_000, durationMs: 60_000, kept: 60_000 },
  { positionMs: 90_000, durationMs: 0, kept: 90_000 },
  { positionMs: -5, durationMs: 60_000, kept: 0 },
  { positionMs: NaN, durationMs: 60_000, kept: 0 },
])('position $positionMs of $durationMs is kept as $kept', ({ positionMs, durationMs, kept }) => {
  expect(buildPodcastHistoryItem(podcast('one', durationMs), 'now', positionMs).positionMs).toBe(kept);
});
