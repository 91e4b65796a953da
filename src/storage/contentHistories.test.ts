import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import {
  buildDictionaryChineseSearchHistoryItem,
  getDictionarySearchHistory,
  saveDictionarySearchHistoryItem,
} from './dictionarySearchHistory';
import { loadOcrHistory, saveOcrHistory } from './photoOcrHistory';
import {
  buildPodcastHistoryItem,
  getPodcastHistory,
  savePodcastHistoryItem,
  savePodcastPlaybackPosition,
} from './podcastHistory';
import { getReadingArticleHistory, saveReadingArticleHistoryItem } from './readingArticleHistory';
import { getRussianNewsHistory, saveRussianNewsHistoryItem } from './russianNewsHistory';
import { listConversations, saveCompletedTurn } from './scenarioDialogueHistory';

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

test('opened news is still in its history after a restart', async () => {
  await saveRussianNewsHistoryItem(article('snow'));

  jest.resetModules();
  const restarted = jest.requireActual<typeof import('./russianNewsHistory')>('./russianNewsHistory');

  expect(getIds(await restarted.getRussianNewsHistory())).toContain('snow');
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

const saveConversation = (name: string, conversationId?: string) =>
  saveCompletedTurn({
    userId: 'anna',
    conversationId,
    scenarioId: 'cafe',
    scenarioTitleSnapshot: name,
    voiceSnapshot: 'alena',
    targetLanguageSnapshot: 'zh',
    userText: 'Кофе, пожалуйста.',
    assistantText: 'Конечно!',
  });

describe("after the phone's clock was set back", () => {
  const OTHER_TIMERS = ['nextTick', 'queueMicrotask', 'setImmediate', 'setInterval', 'setTimeout'] as const;
  beforeEach(() => void jest.useFakeTimers({ doNotFake: [...OTHER_TIMERS] }));
  afterEach(() => void jest.useRealTimers());

  test.each([
    {
      kept: 'an opened article',
      limit: 20,
      save: (id: string) => saveReadingArticleHistoryItem(article(id)),
      read: async () => getIds(await getReadingArticleHistory()),
    },
    {
      kept: 'an opened news item',
      limit: 20,
      save: (id: string) => saveRussianNewsHistoryItem(article(id)),
      read: async () => getIds(await getRussianNewsHistory()),
    },
    {
      kept: 'a podcast',
      limit: 30,
      save: (id: string) => savePodcastHistoryItem(podcast(id)),
      read: async () => getIds(await getPodcastHistory()),
    },
    {
      kept: 'a text from a photo',
      limit: 50,
      save: (text: string) => saveOcrHistory({ recognizedText: text, sourceLanguage: 'ru' }),
      read: async () => (await loadOcrHistory()).map((entry) => entry.recognizedText),
    },
    {
      kept: 'a word looked up',
      limit: 20,
      save: (text: string) => saveDictionarySearchHistoryItem(buildDictionaryChineseSearchHistoryItem(text)),
      read: async () => (await getDictionarySearchHistory()).map((item) => item.lemma),
    },
    {
      kept: 'a conversation',
      limit: 20,
      save: (name: string) => saveConversation(name),
      read: async () => (await listConversations('anna')).map((each) => each.scenarioTitleSnapshot),
    },
  ])('$kept is still the newest', async ({ limit, save, read }) => {
    for (let place = 0; place < limit; place += 1) await save(`old ${place}`);

    jest.setSystemTime(Date.now() - 365 * 24 * 3_600_000);
    await save('new');
    await save('newer');

    expect((await read()).slice(0, 3)).toEqual(['newer', 'new', `old ${limit - 1}`]);
  });

  test('what is taken up again is the newest too', async () => {
    await savePodcastHistoryItem(podcast('one'));
    await savePodcastHistoryItem(podcast('two'));
    const { conversation } = await saveConversation('one');
    await saveConversation('two');

    jest.setSystemTime(Date.now() - 365 * 24 * 3_600_000);

    expect((await savePodcastPlaybackPosition('one', 5000))[0]?.id).toBe('one');
    await saveConversation('one', conversation.id);
    expect((await listConversations('anna'))[0]?.id).toBe(conversation.id);
  });
});
