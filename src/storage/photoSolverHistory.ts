import { copyFile, createViewUri, releaseViewUri, writeFileAsBase64 } from '@/platform/files/fileStore';
import { createHistoryOpener, replaceRow } from './historyDatabase';
import {
  clearRecordsWithFiles,
  deleteLeftoverFiles,
  deleteRecordWithFile,
  getRecordFolder,
  locateRecordFile,
  saveRecordWithFile,
  type RecordTable,
} from './recordFiles';

/** For each user. */
export const MAX_PHOTO_SOLVER_HISTORY_RECORDS = 50;

/** What the history reads of a solving task. The rest is kept as it came. */
export type HistoryPhotoQuestionTask = {
  jobId: string;
  inputType: string;
  status: string;
  result?: unknown;
  createdAt: string;
  completedAt?: string | null;
  imageMimeType?: string | null;
};

/** A solved question with its photo. */
export type PhotoSolverHistoryRecord<Task extends HistoryPhotoQuestionTask = HistoryPhotoQuestionTask> = {
  id: string;
  userId: string;
  createdAt: string;
  imageMimeType: string;
  imageUri: string;
  task: Task;
};

type SolvedPhoto<Task> = { userId: string; imageUri: string; imageMimeType?: string; task: Task };

const TABLE: RecordTable = {
  name: 'photo_solver_history',
  uriColumn: 'image_storage_uri',
  folder: 'photo-solver-history',
};

const openHistory = createHistoryOpener(
  'photo_solver_history',
  `
    id text primary key not null,
    user_id text not null,
    created_at text not null,
    image_mime_type text not null,
    image_storage_uri text not null,
    task_json text not null`,
  (database) =>
    database.execAsync(`
      create index if not exists photo_solver_history_user_created_idx
        on photo_solver_history (user_id, created_at desc, id desc);`),
);

export function buildPhotoSolverHistoryRecord<Task extends HistoryPhotoQuestionTask>({
  userId,
  imageUri,
  imageMimeType,
  task,
}: SolvedPhoto<Task>): PhotoSolverHistoryRecord<Task> {
  if (task.inputType !== 'image') throw new Error('PHOTO_SOLVER_HISTORY_IMAGE_TASK_REQUIRED');
  if (task.status !== 'completed' || !task.result) {
    throw new Error('PHOTO_SOLVER_HISTORY_COMPLETED_TASK_REQUIRED');
  }
  if (!userId.trim() || !imageUri.trim()) throw new Error('PHOTO_SOLVER_HISTORY_INPUT_INVALID');
  return {
    id: task.jobId,
    userId: userId.trim(),
    createdAt: task.completedAt || task.createdAt || new Date().toISOString(),
    imageMimeType: imageMimeType || task.imageMimeType || 'image/jpeg',
    imageUri,
    task,
  };
}

/**
 * Keeps a copy of the photo, taken from `imageBase64` when that is given. Answers with the record, whose
 * `imageUri` is the copy, and drops the user's oldest records.
 */
export async function savePhotoSolverHistoryRecord<Task extends HistoryPhotoQuestionTask>(
  photo: SolvedPhoto<Task> & { imageBase64?: string },
): Promise<PhotoSolverHistoryRecord<Task>> {
  const record = buildPhotoSolverHistoryRecord(photo);
  const folder = getRecordFolder(TABLE, record.userId);
  if (!folder) throw new Error('PHOTO_SOLVER_HISTORY_STORAGE_UNAVAILABLE');

  const imageUri = await saveRecordWithFile(await openHistory(), {
    folder,
    id: record.id,
    extension: getImageExtension(record.imageMimeType),
    writeFile: (uri) =>
      photo.imageBase64
        ? writeFileAsBase64(uri, photo.imageBase64)
        : copyFile({ from: record.imageUri, to: uri }),
    writeRows: async (transaction, uri) => {
      const earlier = await transaction.getAllAsync<{ uri: string }>(
        'select image_storage_uri as uri from photo_solver_history where id = ?',
        [record.id],
      );
      await replaceRow(transaction, 'photo_solver_history', {
        id: record.id,
        user_id: record.userId,
        created_at: record.createdAt,
        image_mime_type: record.imageMimeType,
        image_storage_uri: uri,
        task_json: JSON.stringify(record.task),
      });
      const surplus = await transaction.getAllAsync<{ id: string; uri: string }>(
        `select id, image_storage_uri as uri from photo_solver_history where user_id = ?
         order by created_at desc, id desc limit -1 offset ?`,
        [record.userId, MAX_PHOTO_SOLVER_HISTORY_RECORDS],
      );
      for (const { id } of surplus) {
        await transaction.runAsync('delete from photo_solver_history where id = ?', [id]);
      }
      return [...earlier, ...surplus].map((row) => row.uri);
    },
  });
  return { ...record, imageUri };
}

/**
 * The newest first. The tasks are given as they were stored; `imageUri` is an address to show the photo from,
 * to be given back with `releasePhotoSolverHistoryImageUri`.
 */
export async function loadPhotoSolverHistory<
  Task extends HistoryPhotoQuestionTask = HistoryPhotoQuestionTask,
>({ userId }: { userId: string }): Promise<PhotoSolverHistoryRecord<Task>[]> {
  const database = await openHistory();
  const rows = await database.getAllAsync<
    Omit<PhotoSolverHistoryRecord, 'imageUri' | 'task'> & { uri: string; taskJson: string }
  >(
    `select id, user_id as userId, created_at as createdAt, image_mime_type as imageMimeType,
            image_storage_uri as uri, task_json as taskJson
     from photo_solver_history where user_id = ? order by created_at desc, id desc limit ?`,
    [userId, MAX_PHOTO_SOLVER_HISTORY_RECORDS],
  );
  const records = await Promise.all(
    rows.map(async ({ uri: storedUri, taskJson, ...columns }) => {
      const uri = locateRecordFile(TABLE, userId, storedUri);
      const task = parseTask<Task>(taskJson);
      // A missing photo leaves a gap in its record, not the list without records.
      return task && { ...columns, task, imageUri: await createViewUri(uri).catch(() => uri) };
    }),
  );
  return records.filter((record) => record !== null);
}

export function releasePhotoSolverHistoryImageUri(uri: string): void {
  releaseViewUri(uri);
}

export async function deletePhotoSolverHistoryRecord(record: { userId: string; id: string }): Promise<void> {
  await deleteRecordWithFile(await openHistory(), TABLE, record);
}

/** Gives the ids of records that could not be removed. */
export async function clearPhotoSolverHistory({
  userId,
}: {
  userId: string;
}): Promise<{ failedIds: string[] }> {
  return clearRecordsWithFiles(await openHistory(), TABLE, userId);
}

export async function deleteLeftoverPhotos(): Promise<void> {
  await deleteLeftoverFiles(await openHistory(), TABLE);
}

function parseTask<Task>(json: string): Task | null {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}

function getImageExtension(mimeType: string): string {
  if (mimeType.includes('png')) return '.png';
  if (mimeType.includes('webp')) return '.webp';
  if (/heic|heif/.test(mimeType)) return '.heic';
  return '.jpg';
}
