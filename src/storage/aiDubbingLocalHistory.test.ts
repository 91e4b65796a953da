import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { deviceFiles } from '../../test/deviceFiles';
import {
  clearAiDubbingLocalHistory,
  getAiDubbingLocalHistoryPage,
  resolveAiDubbingLocalAudioUri,
  saveAiDubbingLocalAudio,
  toggleAiDubbingLocalFavorite,
  upsertPendingAiDubbingLocalHistory,
} from './aiDubbingLocalHistory';

const userId = 'wechat:1';

const addRecord = (id: string, record: { userId?: string; createdAt?: string } = {}) =>
  upsertPendingAiDubbingLocalHistory({
    id,
    userId,
    projectId: `project of ${id}`,
    title: ' Доброе утро ',
    mode: 'single',
    createdAt: '2026-01-01T08:00:00.000Z',
    ...record,
  });

async function addSaved(id: string, record: { userId?: string; createdAt?: string } = {}) {
  await addRecord(id, record);
  await saveAiDubbingLocalAudio({ userId, ...record, id, sourceUrl: 'https://audio.example/1.mp3' });
}

const readPage = (limit = 20) => getAiDubbingLocalHistoryPage({ userId, limit });
const listFiles = () =>
  [...deviceFiles.keys()].map((uri) => uri.replace('file:///documents/ai-dubbing/', ''));

beforeEach(async () => {
  unlockPrivacyNetworkForSession();
  answerRequests(() => new Response('audio'));
  for (const id of [userId, 'wechat:2']) await clearAiDubbingLocalHistory({ userId: id });
});

test('after a failed opening of the database, the next call keeps the audio', async () => {
  await (await openPlatformDatabaseAsync('brisvanel.db')).closeAsync();
  sqliteFiles.set('./brisvanel.db', null);
  await expect(addRecord('job')).rejects.toThrow('unable to open');
  sqliteFiles.delete('./brisvanel.db');
  await addSaved('job');
  expect((await readPage()).items).toMatchObject([
    { title: 'Доброе утро', downloadStatus: 'ready', audioByteSize: 5 },
  ]);
});

test('21 results leave the 20 newest, whatever is marked, with as many files', async () => {
  const days = Array.from({ length: 21 }, (_, day) => `2026-01-${String(day + 1).padStart(2, '0')}`);
  for (const day of days) {
    await addSaved(day, { createdAt: day });
    if (day === days[0]) await toggleAiDubbingLocalFavorite({ userId, id: day });
  }
  const { items, nextCursor } = await readPage();
  expect(items.map(({ id }) => id)).toEqual(days.slice(1).reverse());
  expect(nextCursor).toBeNull();
  expect(listFiles()).toEqual(days.slice(1).map((day) => `wechat%3A1/${day}.mp3`));
});

test('of results from the same moment each stands on one page', async () => {
  for (const id of ['a', 'c', 'b']) await addRecord(id);
  const first = await readPage(2);
  const second = await getAiDubbingLocalHistoryPage({ userId, limit: 2, cursor: first.nextCursor });
  expect([first, second].map(({ items }) => items.map(({ id }) => id))).toEqual([['c', 'b'], ['a']]);
});

test.each([
  { status: 500, failure: 'AI_DUBBING_LOCAL_DOWNLOAD_FAILED', left: ['pending'] },
  { status: 200, failure: 'AI_DUBBING_LOCAL_DOWNLOAD_FAILED', left: ['pending'] },
  { status: 410, failure: 'ai-dubbing-audio-expired', left: [] },
])('an empty answer $status leaves no file behind', async ({ status, failure, left }) => {
  answerRequests(() => new Response('', { status }));
  await expect(addSaved('job')).rejects.toThrow(failure);
  expect(listFiles()).toEqual([]);
  expect((await readPage()).items.map(({ downloadStatus }) => downloadStatus)).toEqual(left);
});

test('half a file is none', async () => {
  await addRecord('job');
  const saving = saveAiDubbingLocalAudio({
    userId,
    id: 'job',
    sourceUrl: 'https://audio.example/1.mp3',
    audioByteSize: 10,
  });
  await expect(saving).rejects.toThrow('AI_DUBBING_LOCAL_DOWNLOAD_FAILED');
  expect(listFiles()).toEqual([]);
});

test('audio that arrives after its record has gone leaves no file behind', async () => {
  await saveAiDubbingLocalAudio({ userId, id: 'gone', sourceUrl: 'https://audio.example/1.mp3' });
  expect(listFiles()).toEqual([]);
});

test('audio is found by an address from before an update', async () => {
  await addSaved('job');
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  const storedPaths = () => database.getAllAsync('select storage_uri as path from ai_dubbing_local_history');
  await database.runAsync('update ai_dubbing_local_history set storage_uri = ?', [
    'file:///documents-before/ai-dubbing/wechat%3A1/job.mp3',
  ]);
  const audioUri = 'file:///documents/ai-dubbing/wechat%3A1/job.mp3';
  expect(await resolveAiDubbingLocalAudioUri({ userId, id: 'job' })).toBe(audioUri);
  expect(await storedPaths()).toEqual([{ path: 'ai-dubbing/wechat%3A1/job.mp3' }]);
});

test('of records without their audio, only the one that was asked for waits to be saved again', async () => {
  for (const id of ['asked for', 'other']) await addSaved(id);
  deviceFiles.clear();
  await expect(resolveAiDubbingLocalAudioUri({ userId, id: 'asked for' })).rejects.toThrow(
    'AI_DUBBING_LOCAL_AUDIO_NOT_FOUND',
  );
  expect((await readPage()).items).toMatchObject([{ id: 'asked for', downloadStatus: 'pending' }]);
});

test('clearing removes the audio and rows of one user only', async () => {
  await addSaved('job 1');
  await addSaved('job 2', { userId: 'wechat:2' });
  await clearAiDubbingLocalHistory({ userId });
  // An id without a name of its own must not take everyone's folder along.
  await clearAiDubbingLocalHistory({ userId: '..' });

  expect(listFiles()).toEqual(['wechat%3A2/job%202.mp3']);
  expect((await readPage()).items).toEqual([]);
  expect((await getAiDubbingLocalHistoryPage({ userId: 'wechat:2', limit: 20 })).items).toHaveLength(1);
});
