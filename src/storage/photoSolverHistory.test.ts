/*
 * Checks that solved photo tasks are kept with their own copy of the picture, within a limit for
 * each user. `solve` makes a finished task, `save` stores it with a ready photo, and `listJobs`
 * reads the ids back. Files are counted beside the records, to show that both are dropped or kept
 * together.
 */
import * as FileSystem from 'expo-file-system/legacy';
import { openPlatformDatabaseAsync } from '@/platform/storage/database';
import { deleteFile, readFileAsBase64, writeFileAsBase64 } from '@/platform/files/fileStore';
import { deviceFiles } from '../../test/deviceFiles';
import {
  buildPhotoSolverHistoryRecord,
  clearPhotoSolverHistory,
  loadPhotoSolverHistory,
  MAX_PHOTO_SOLVER_HISTORY_RECORDS,
  savePhotoSolverHistoryRecord,
  type HistoryPhotoQuestionTask,
} from './photoSolverHistory';

const PHOTO = btoa('photo');
const MINUTE_MS = 60_000;

/**
 * The minute gives both the id and the time, so a higher number is a newer task: `solve(1)` is
 * `job-1`, one minute after the start of 1970. Fields in `task` replace the defaults.
 */
function solve(minute: number, task: Partial<HistoryPhotoQuestionTask> = {}): HistoryPhotoQuestionTask {
  return {
    jobId: `job-${minute}`,
    inputType: 'image',
    status: 'completed',
    result: { answer: 'Б' },
    createdAt: new Date(minute * MINUTE_MS).toISOString(),
    ...task,
  };
}

const save = (userId: string, task: HistoryPhotoQuestionTask) =>
  savePhotoSolverHistoryRecord({ userId, imageUri: 'file:///crop.jpg', imageBase64: PHOTO, task });

const listJobs = async (userId: string) => (await loadPhotoSolverHistory({ userId })).map(({ id }) => id);

beforeEach(async () => {
  await clearPhotoSolverHistory({ userId: 'anna' });
  await clearPhotoSolverHistory({ userId: 'boris' });
});

test('the photo stays when the picture it was copied from is gone', async () => {
  const imageUri = `${FileSystem.documentDirectory}crop.png`;
  await writeFileAsBase64(imageUri, PHOTO);
  const task = solve(1);

  // No `imageBase64` is given here, so the photo can come only from the file at `imageUri`.
  const saved = await savePhotoSolverHistoryRecord({
    userId: 'anna',
    imageUri,
    imageMimeType: 'image/png',
    task,
  });
  await deleteFile(imageUri);

  expect(await loadPhotoSolverHistory({ userId: 'anna' })).toEqual([saved]);
  expect(saved).toMatchObject({ id: 'job-1', createdAt: task.createdAt, task });
  expect(saved.imageUri).toMatch(/photo-solver-history\/anna\/job-1\.[\da-f]{8}\.png$/);
  expect(await readFileAsBase64(saved.imageUri)).toBe(PHOTO);
});

test('each user keeps the newest records with their photos', async () => {
  await save('boris', solve(0));
  // Saves one record more than the limit, which must push out `job-1`. The record of `boris` is
  // older than all of these, so a limit counted over both users would have dropped it first.
  for (let minute = 1; minute <= MAX_PHOTO_SOLVER_HISTORY_RECORDS + 1; minute += 1) {
    await save('anna', solve(minute));
  }

  expect(await listJobs('boris')).toEqual(['job-0']);
  const jobs = await listJobs('anna');
  expect(jobs).toHaveLength(MAX_PHOTO_SOLVER_HISTORY_RECORDS);
  expect(jobs).not.toContain('job-1');
  // The full list of `anna` and the one photo of `boris`; the photo of `job-1` went with its
  // record.
  expect(deviceFiles.size).toBe(MAX_PHOTO_SOLVER_HISTORY_RECORDS + 1);

  const database = await openPlatformDatabaseAsync('brisvanel.db');
  // The list is full, so the next save has to delete a row, which the trigger refuses. The new
  // record and its photo must then be gone too, and the old list unchanged.
  await database.execAsync(`
    create trigger broken before delete on photo_solver_history
    begin select raise(abort, 'disk full'); end`);
  await expect(save('anna', solve(100))).rejects.toThrow('disk full');
  // Left in place, the trigger would also stop `beforeEach` from emptying the table.
  await database.execAsync('drop trigger broken');

  expect(await listJobs('anna')).toEqual(jobs);
  expect(deviceFiles.size).toBe(MAX_PHOTO_SOLVER_HISTORY_RECORDS + 1);
});

test('a record that can not be read costs only itself', async () => {
  await save('anna', solve(1));
  await save('anna', solve(2));
  const database = await openPlatformDatabaseAsync('brisvanel.db');
  // Cuts the stored JSON off in the middle, so it can no longer be parsed.
  await database.execAsync(`update photo_solver_history set task_json = '{"jobId' where id = 'job-2'`);

  expect(await listJobs('anna')).toEqual(['job-1']);
});

test.each([
  { task: solve(1, { inputType: 'text' }), error: 'PHOTO_SOLVER_HISTORY_IMAGE_TASK_REQUIRED' },
  { task: solve(1, { status: 'processing' }), error: 'PHOTO_SOLVER_HISTORY_COMPLETED_TASK_REQUIRED' },
  { task: solve(1, { result: undefined }), error: 'PHOTO_SOLVER_HISTORY_COMPLETED_TASK_REQUIRED' },
  { task: solve(1), userId: ' ', error: 'PHOTO_SOLVER_HISTORY_INPUT_INVALID' },
])('$error', ({ task, userId = 'anna', error }) => {
  // The builder throws at once and returns no promise, so the call is wrapped in a function. A
  // completed task without a result is refused like an unfinished one, and a user id of spaces
  // counts as missing.
  expect(() => buildPhotoSolverHistoryRecord({ userId, imageUri: 'file:///a.jpg', task })).toThrow(error);
});
