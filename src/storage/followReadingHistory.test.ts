/*
 * Checks the rows and the audio files of saved recordings together, because a save or a deletion
 * can go wrong in either. `record` saves a sentence from defaults, `listenTo` reads the audio back
 * through the rows, and `deviceFiles` shows whether a file has been left behind or lost. Failures
 * come from file system mocks that work once and from a database trigger. Two users are emptied
 * before each test, as the expected numbers of files count on an empty start.
 */
import * as FileSystem from 'expo-file-system/legacy';
import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { readFileAsBase64 } from '@/platform/files/fileStore';
import { deviceFiles } from '../../test/deviceFiles';
import {
  clearFollowReadingHistory,
  createFollowReadingHistoryRecordId,
  deleteLeftoverRecordings,
  getFollowReadingHistoryPage,
  resolveFollowReadingHistoryAudioUri,
  saveFollowReadingHistoryRecord,
  type FollowReadingHistoryCursor,
} from './followReadingHistory';

const FIRST_VOICE = btoa('first voice');
const SECOND_VOICE = btoa('second voice');

function record({
  userId = 'anna',
  targetType = 'podcast',
  targetId = 'p1',
  segmentIndex = 0,
  audioMimeType = 'audio/mp4',
  audioBase64 = FIRST_VOICE,
  createdAt = '2026-01-01T10:00:00.000Z',
}) {
  // The id is built from the same four fields that are saved, so two calls with equal defaults
  // mean the same sentence, and the second replaces the first.
  const sentence = { userId, targetType, targetId, segmentIndex };
  return saveFollowReadingHistoryRecord({
    ...sentence,
    id: createFollowReadingHistoryRecordId(sentence),
    russianText: 'Доброе утро!',
    chineseText: '早上好！',
    audioMimeType,
    audioByteSize: 10,
    audioDurationMs: 900,
    audioBase64,
    createdAt,
  });
}

/**
 * Goes from row to id to file, so a right answer proves that the row still leads to its own audio.
 */
async function listenTo(userId: string) {
  const { items } = await getFollowReadingHistoryPage({ userId, limit: 100 });
  return Promise.all(
    items.map(async ({ id }) => readFileAsBase64(await resolveFollowReadingHistoryAudioUri({ userId, id }))),
  );
}

beforeEach(async () => {
  await clearFollowReadingHistory({ userId: 'anna' });
  await clearFollowReadingHistory({ userId: 'boris' });
});

test('a sentence recorded again in another format keeps one record and one file', async () => {
  await record({ audioMimeType: 'audio/webm' });
  await record({ audioMimeType: 'audio/mp4', audioBase64: SECOND_VOICE });

  // The two formats get different extensions, `.webm` and `.m4a`, so the second file can not
  // simply overwrite the first: the earlier one has to be deleted.
  expect(await listenTo('anna')).toEqual([SECOND_VOICE]);
  expect(deviceFiles.size).toBe(1);
});

test('files lie in a folder of their user, under the name of their record', async () => {
  const { id } = await record({ targetId: 'a/b:c', audioMimeType: 'audio/aac' });

  expect(id).toBe('follow-reading:anna:podcast:a%2Fb%3Ac:0');
  const uri = await resolveFollowReadingHistoryAudioUri({ userId: 'anna', id });
  // The id is encoded once more for the file name: `%2F` becomes `%252F` and each colon `%3A`. So
  // a slash in a target id opens no further folder. `audio/aac` has no extension of its own and
  // ends in `.wav`.
  const [folder, name] = uri.replace(`${FileSystem.documentDirectory}follow-reading/`, '').split('/');
  expect(folder).toBe('anna');
  expect(name).toMatch(/^follow-reading%3Aanna%3Apodcast%3Aa%252Fb%253Ac%3A0\.[\da-f]{8}\.wav$/);
});

test('a kill while a recording is replaced leaves the earlier one, and files that a later start removes', async () => {
  await record({ audioBase64: FIRST_VOICE });
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  const runTransaction = database.withTransactionAsync;
  jest.spyOn(database, 'withTransactionAsync').mockImplementationOnce((task) =>
    runTransaction(async (transaction) => {
      // The rows are written in full before the error undoes them. The next deletion is made to
      // fail as well, since an application that was killed could not have removed its new file
      // either.
      await task(transaction);
      jest.mocked(FileSystem.deleteAsync).mockRejectedValueOnce(new Error('killed'));
      throw new Error('killed');
    }),
  );
  await expect(record({ audioBase64: SECOND_VOICE })).rejects.toThrow('killed');
  expect(await listenTo('anna')).toEqual([FIRST_VOICE]);
  // The earlier file, which its row still names, and the new one, which no row names.
  expect(deviceFiles.size).toBe(2);

  // An update of the application has moved the documents.
  await database.execAsync(
    `update follow_reading_history set storage_uri = replace(storage_uri, '/documents/', '/earlier/')`,
  );
  // The row now names a folder that is not the present one. A cleanup that compared whole
  // addresses would take the kept recording for a leftover.
  await deleteLeftoverRecordings();
  expect(await listenTo('anna')).toEqual([FIRST_VOICE]);
  expect(deviceFiles.size).toBe(1);
});

test('a start keeps the recordings of a learner whose id looks like a folder', async () => {
  await record({ userId: 'apple/anna' });
  await deleteLeftoverRecordings();
  expect(await listenTo('apple/anna')).toEqual([FIRST_VOICE]);
  // `beforeEach` does not empty this user, whose file would be counted in later tests.
  await clearFollowReadingHistory({ userId: 'apple/anna' });
});

describe('a new recording that can not be saved', () => {
  afterEach(async () => {
    const database = await openPlatformDatabaseAsync('brisvanel.db');
    await database.execAsync('drop trigger if exists broken');
  });

  test.each([
    {
      fault: 'the file can not be written',
      // Fails one write only, so the test calls `cause` again before its second save.
      cause: () => jest.mocked(FileSystem.writeAsStringAsync).mockRejectedValueOnce(new Error('disk full')),
    },
    {
      fault: 'its row can not be written',
      cause: async () => {
        const database = await openPlatformDatabaseAsync('brisvanel.db');
        // Unlike the mock, the trigger lasts until `afterEach` drops it, so the second call has to
        // find it there without an error.
        await database.execAsync(`
          create trigger if not exists broken before insert on follow_reading_history
          begin select raise(abort, 'disk full'); end`);
      },
    },
  ])('leaves everything as it was: $fault', async ({ cause }) => {
    await record({ audioBase64: FIRST_VOICE });

    await cause();
    await expect(record({ audioBase64: SECOND_VOICE })).rejects.toThrow('disk full');
    await cause();
    // The first save would have replaced a recording, this one would have been the first of its
    // sentence. Neither may leave a file.
    await expect(record({ targetId: 'another sentence' })).rejects.toThrow('disk full');

    expect(await listenTo('anna')).toEqual([FIRST_VOICE]);
    expect(deviceFiles.size).toBe(1);
  });
});

test('pages neither skip nor repeat records of the same moment', async () => {
  for (let segmentIndex = 0; segmentIndex < 45; segmentIndex += 1) {
    // Odd segments get 10:01 and even ones 10:00, which makes 22 and 23 records of the same
    // moment. Pages of 20 therefore end inside both groups, where a cursor of time alone would
    // skip or repeat records.
    await record({ segmentIndex, createdAt: `2026-01-01T10:0${segmentIndex % 2}:00.000Z` });
  }
  await record({ targetType: 'beginnerSentence' });

  const pages = [];
  let cursor: FollowReadingHistoryCursor | null = null;
  do {
    const page = await getFollowReadingHistoryPage({
      userId: 'anna',
      targetType: 'podcast',
      limit: 20,
      cursor,
    });
    pages.push(page.items);
    cursor = page.nextCursor;
  } while (cursor);

  expect(pages.map((items) => items.length)).toEqual([20, 20, 5]);
  const items = pages.flat();
  expect(new Set(items.map((item) => item.id)).size).toBe(45);
  expect(items.every((item) => item.targetType === 'podcast')).toBe(true);
});

test('clearing keeps what it can not delete, for another attempt, and leaves other users alone', async () => {
  await record({ segmentIndex: 1 });
  const { id } = await record({ segmentIndex: 2 });
  await record({ userId: 'boris' });
  // Answers the next two deletions in turn: the first is reported as done, the second fails. So
  // one record goes, and the other stays and is named.
  jest.mocked(FileSystem.deleteAsync).mockImplementationOnce(async () => {});
  jest.mocked(FileSystem.deleteAsync).mockRejectedValueOnce(new Error('in use'));

  expect(await clearFollowReadingHistory({ userId: 'anna' })).toEqual({ failedIds: [id] });
  expect(await listenTo('anna')).toHaveLength(1);

  expect(await clearFollowReadingHistory({ userId: 'anna' })).toEqual({ failedIds: [] });
  expect([...deviceFiles.keys()]).toEqual([expect.stringContaining('/boris/')]);
});
