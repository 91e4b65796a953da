import { runWithDeadline } from '@/platform/network/abort';
import type { PlatformDatabase } from '@/platform/storage/database.types';
import {
  deleteFile,
  downloadFile,
  getDocumentDirectory,
  getFileInfo,
  makeDirectory,
} from '@/platform/files/fileStore';
import { createHistoryOpener, replaceRow } from './historyDatabase';
import { deleteUserFolder, encodeFileName, getRecordFolder } from './recordFiles';

/** For each user, favourites included. */
export const AI_DUBBING_LOCAL_HISTORY_LIMIT = 20;
/** The server says so too, as a code, when it no longer has the audio of a project. */
export const AI_DUBBING_AUDIO_EXPIRED = 'ai-dubbing-audio-expired';
export const AI_DUBBING_AUDIO_NOT_FOUND = 'AI_DUBBING_LOCAL_AUDIO_NOT_FOUND';
export const AI_DUBBING_STORAGE_UNAVAILABLE = 'AI_DUBBING_LOCAL_STORAGE_UNAVAILABLE';

/** Under the documents directory; in it, each user has a folder of his own. */
const FOLDER = 'ai-dubbing';
const DEFAULT_MIME_TYPE = 'audio/mpeg';
/** A few minutes of speech arrive in that time over the slowest of networks. */
const DOWNLOAD_TIMEOUT_MS = 180_000;
const EXPIRED_STATUSES = [403, 404, 410];
const NEWEST_FIRST = 'order by created_at desc, id desc';

/** The id is that of the job that made the audio. */
type RecordId = { userId: string; id: string };

export type AiDubbingHistoryInput = RecordId & {
  projectId: string;
  title: string;
  mode: 'single' | 'dialogue';
  /** As the server wrote it. */
  createdAt: string;
};

export type AiDubbingLocalHistoryRecord = AiDubbingHistoryInput & {
  audioMimeType: string;
  audioByteSize: number | null;
  audioDurationMs: number | null;
  favorite: boolean;
  downloadStatus: 'pending' | 'ready' | 'expired';
  downloadErrorCode: string | null;
};

export type AiDubbingLocalHistoryCursor = Pick<AiDubbingLocalHistoryRecord, 'createdAt' | 'id'>;
export type AiDubbingLocalHistoryPage = {
  items: AiDubbingLocalHistoryRecord[];
  nextCursor: AiDubbingLocalHistoryCursor | null;
};

type Row = Omit<AiDubbingLocalHistoryRecord, 'favorite'> & { favorite: number; storedPath: string | null };

const openHistory = createHistoryOpener(
  'ai_dubbing_local_history',
  `
      id text primary key not null,
      user_id text not null,
      project_id text not null,
      title text not null,
      mode text not null,
      created_at text not null,
      audio_mime_type text not null,
      audio_byte_size integer,
      audio_duration_ms integer,
      favorite integer not null default 0,
      download_status text not null,
      download_error_code text,
      storage_uri text`,
  (database) =>
    database.execAsync(`
      create index if not exists ai_dubbing_local_history_user_created_idx
        on ai_dubbing_local_history (user_id, created_at desc, id desc);`),
);

/** The record of audio that is not on the phone yet. */
export function buildAiDubbingLocalHistoryRecord(input: AiDubbingHistoryInput): AiDubbingLocalHistoryRecord {
  const { id, userId, projectId, title, createdAt } = input;
  if (![id, userId, projectId, title].every((text) => text.trim())) {
    throw new Error('AI_DUBBING_LOCAL_HISTORY_INVALID');
  }
  if (Number.isNaN(Date.parse(createdAt))) throw new Error('AI_DUBBING_LOCAL_HISTORY_DATE_INVALID');
  return {
    ...input,
    title: title.trim(),
    audioMimeType: DEFAULT_MIME_TYPE,
    audioByteSize: null,
    audioDurationMs: null,
    favorite: false,
    downloadStatus: 'pending',
    downloadErrorCode: null,
  };
}

/** Notes audio that is to be downloaded. Of an earlier record of the same job only the favourite mark stays. */
export async function upsertPendingAiDubbingLocalHistory(
  input: AiDubbingHistoryInput,
): Promise<AiDubbingLocalHistoryRecord> {
  const database = await openHistory();
  const record = buildAiDubbingLocalHistoryRecord(input);
  const { id, userId } = record;
  const earlier = await findRow(database, record);
  const favorite = Boolean(earlier?.favorite);
  await replaceRow(database, 'ai_dubbing_local_history', {
    id,
    user_id: userId,
    project_id: record.projectId,
    title: record.title,
    mode: record.mode,
    created_at: record.createdAt,
    audio_mime_type: record.audioMimeType,
    favorite: Number(favorite),
    download_status: record.downloadStatus,
    storage_uri: earlier?.storedPath ?? null,
  });
  await trimHistory(database, userId);
  return { ...record, favorite };
}

export async function saveAiDubbingLocalAudio({
  id,
  userId,
  sourceUrl,
  audioMimeType = DEFAULT_MIME_TYPE,
  audioByteSize,
  audioDurationMs,
}: RecordId & {
  sourceUrl: string;
  audioMimeType?: string;
  audioByteSize?: number;
  audioDurationMs?: number;
}): Promise<void> {
  const database = await openHistory();
  const record = { userId, id };
  const audioUri = getAudioUri(record);
  await makeDirectory(getUserFolder(userId), { intermediates: true });
  const { status } = await runWithDeadline(
    { timeoutMs: DOWNLOAD_TIMEOUT_MS, createFailure: createDownloadFailure },
    (signal) => downloadFile({ url: sourceUrl, destination: audioUri, signal }),
  );
  if (status < 200 || status > 299) {
    await deleteQuietly(audioUri);
    if (!EXPIRED_STATUSES.includes(status)) throw createDownloadFailure();
    await markAiDubbingLocalAudioExpired(record);
    throw new Error(AI_DUBBING_AUDIO_EXPIRED);
  }

  try {
    const { size } = await getFileInfo(audioUri);
    // Nothing, or a connection that broke off.
    if (size === 0 || size !== (audioByteSize || size)) throw createDownloadFailure();
    // First, since a record that is called ready must never lose its file to a failure here.
    await trimHistory(database, userId);
    const { changes } = await database.runAsync(
      `update ai_dubbing_local_history
       set storage_uri = ?, audio_mime_type = ?, audio_byte_size = ?, audio_duration_ms = ?,
           download_status = 'ready', download_error_code = null
       where user_id = ? and id = ?`,
      [
        getStoredPath(record),
        audioMimeType,
        audioByteSize ?? size ?? null,
        audioDurationMs ?? null,
        userId,
        id,
      ],
    );
    // The record has gone meanwhile, and nobody would ever find the file.
    if (changes === 0) await deleteQuietly(audioUri);
  } catch (failure) {
    await deleteQuietly(audioUri);
    throw failure;
  }
}

/** The record leaves the history when that is read next. */
export async function markAiDubbingLocalAudioExpired(record: RecordId): Promise<void> {
  const database = await openHistory();
  const row = await findRow(database, record);
  await deleteAudio(record, row?.storedPath);
  await database.runAsync(
    `update ai_dubbing_local_history
     set storage_uri = null, download_status = 'expired', download_error_code = ?
     where user_id = ? and id = ?`,
    [AI_DUBBING_AUDIO_EXPIRED, record.userId, record.id],
  );
}

/** Answers whether it is a favourite now. */
export async function toggleAiDubbingLocalFavorite(record: RecordId): Promise<boolean> {
  const database = await openHistory();
  await database.runAsync(
    `update ai_dubbing_local_history set favorite = case favorite when 1 then 0 else 1 end
     where user_id = ? and id = ?`,
    [record.userId, record.id],
  );
  const row = await findRow(database, record);
  if (!row) throw new Error('AI_DUBBING_LOCAL_HISTORY_NOT_FOUND');
  return Boolean(row.favorite);
}

/** The newest first. Records whose audio has gone are dropped on the way. */
export async function getAiDubbingLocalHistoryPage({
  userId,
  limit,
  cursor,
}: {
  userId: string;
  limit: number;
  cursor?: AiDubbingLocalHistoryCursor | null;
}): Promise<AiDubbingLocalHistoryPage> {
  const database = await openHistory();
  const after = cursor ? 'and (created_at < ? or (created_at = ? and id < ?))' : '';
  const rows = await selectRows(database, `where user_id = ? ${after} ${NEWEST_FIRST} limit ?`, [
    userId,
    ...(cursor ? [cursor.createdAt, cursor.createdAt, cursor.id] : []),
    limit + 1,
  ]);

  const kept: Row[] = [];
  for (const row of rows) {
    const isKept =
      row.downloadStatus === 'pending' ||
      (row.downloadStatus === 'ready' && (await findAudio(database, row)) !== undefined);
    if (isKept) kept.push(row);
    else await deleteRecord(database, row);
  }
  const items = kept.slice(0, limit).map(toRecord);
  const last = items.at(-1);
  return {
    items,
    nextCursor: last && kept.length > limit ? { createdAt: last.createdAt, id: last.id } : null,
  };
}

/**
 * The file to play or share. A record that has lost it waits to be saved again: it would be dropped otherwise, by
 * whatever reads the history before the audio is back.
 */
export async function resolveAiDubbingLocalAudioUri(record: RecordId): Promise<string> {
  const database = await openHistory();
  const row = await findRow(database, record);
  const audioUri = row?.downloadStatus === 'ready' ? await findAudio(database, row) : undefined;
  if (audioUri) return audioUri;
  await database.runAsync(
    `update ai_dubbing_local_history set download_status = 'pending'
     where user_id = ? and id = ? and download_status = 'ready'`,
    [record.userId, record.id],
  );
  throw new Error(AI_DUBBING_AUDIO_NOT_FOUND);
}

/** Removes all that AI dubbing has made for a user. The rows stay while the audio can't be deleted. */
export async function clearAiDubbingLocalHistory({ userId }: { userId: string }): Promise<void> {
  const database = await openHistory();
  await deleteUserFolder(FOLDER, userId);
  await database.runAsync('delete from ai_dubbing_local_history where user_id = ?', [userId]);
}

function selectRows(
  database: PlatformDatabase,
  condition: string,
  params: (string | number)[],
): Promise<Row[]> {
  return database.getAllAsync(
    `select id, user_id as userId, project_id as projectId, title, mode, created_at as createdAt,
            audio_mime_type as audioMimeType, audio_byte_size as audioByteSize,
            audio_duration_ms as audioDurationMs, favorite, download_status as downloadStatus,
            download_error_code as downloadErrorCode, storage_uri as storedPath
     from ai_dubbing_local_history ${condition}`,
    params,
  );
}

async function findRow(database: PlatformDatabase, { userId, id }: RecordId): Promise<Row | undefined> {
  const [row] = await selectRows(database, 'where user_id = ? and id = ?', [userId, id]);
  return row;
}

function toRecord({ storedPath: _, favorite, ...columns }: Row): AiDubbingLocalHistoryRecord {
  return { ...columns, favorite: Boolean(favorite) };
}

async function trimHistory(database: PlatformDatabase, userId: string): Promise<void> {
  const surplus = await selectRows(database, `where user_id = ? ${NEWEST_FIRST} limit -1 offset ?`, [
    userId,
    AI_DUBBING_LOCAL_HISTORY_LIMIT,
  ]);
  for (const row of surplus) await deleteRecord(database, row);
}

/** The audio first: a record without audio is found and dropped later, audio without a record never. */
async function deleteRecord(database: PlatformDatabase, row: Row): Promise<void> {
  await deleteAudio(row, row.storedPath);
  await database.runAsync('delete from ai_dubbing_local_history where user_id = ? and id = ?', [
    row.userId,
    row.id,
  ]);
}

async function deleteAudio(record: RecordId, storedPath?: string | null): Promise<void> {
  for (const uri of listPlaces(record, storedPath)) await deleteQuietly(uri);
}

async function findAudio(database: PlatformDatabase, row: Row): Promise<string | undefined> {
  for (const uri of listPlaces(row, row.storedPath).reverse()) {
    const { exists, size } = await getFileInfo(uri);
    // A browser that closes during a download leaves an empty file.
    if (!exists || size === 0) continue;
    const path = getStoredPath(row);
    // What lies elsewhere would not be found by this path.
    if (row.storedPath !== path && uri === getAudioUri(row)) {
      await database.runAsync(
        'update ai_dubbing_local_history set storage_uri = ? where user_id = ? and id = ?',
        [path, row.userId, row.id],
      );
    }
    return uri;
  }
  return undefined;
}

/** Where a record's audio may lie: where it belongs, and where an earlier version has put it. */
function listPlaces(record: RecordId, storedPath?: string | null): string[] {
  const places = [getAudioUri(record)];
  if (storedPath) places.push(resolveStoredPath(storedPath));
  return [...new Set(places)];
}

/** Without the documents directory, which an update of the application may move. */
function getStoredPath({ userId, id }: RecordId): string {
  return `${FOLDER}/${encodeFileName(userId)}/${encodeFileName(id)}.mp3`;
}

function resolveStoredPath(path: string): string {
  return /^[a-z][a-z\d+.-]*:\/\//i.test(path) ? path : getDocuments() + path.replace(/^\/+/, '');
}

const getAudioUri = (record: RecordId) => getDocuments() + getStoredPath(record);

function getUserFolder(userId: string): string {
  return getRecordFolder({ folder: FOLDER }, userId);
}

function getDocuments(): string {
  const documents = getDocumentDirectory();
  if (!documents) throw new Error(AI_DUBBING_STORAGE_UNAVAILABLE);
  return documents;
}

const createDownloadFailure = () => new Error('AI_DUBBING_LOCAL_DOWNLOAD_FAILED');

const deleteQuietly = (uri: string) => deleteFile(uri).catch(() => {});
