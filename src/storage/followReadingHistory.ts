/*
 * Keeps a learner's spoken sentences, each as a row in `follow_reading_history` and an audio file
 * whose address the row holds. Saving, deleting, clearing and the cleanup of leftovers go through
 * `recordFiles`, which looks after row and file together, while this code supplies the table, the
 * rows and the extension. Records are read by page or by sentence and come without the address of
 * their file; that is asked for separately, by user and id. Whatever needs the database gets it
 * from `openHistory`, which first makes sure that the table exists.
 */
import type { SqlValue } from '@/platform/storage/database.types';
import { createViewUri, releaseViewUri, writeFileAsBase64 } from '@/platform/files/fileStore';
import { createHistoryOpener, insertRow } from './historyDatabase';
import {
  clearRecordsWithFiles,
  deleteLeftoverFiles,
  deleteRecordWithFile,
  getRecordFolder,
  locateRecordFile,
  saveRecordWithFile,
  type RecordTable,
} from './recordFiles';

/**
 * Not applied here: `getFollowReadingHistoryPage` takes its `limit` from the caller.
 */
export const FOLLOW_READING_HISTORY_PAGE_SIZE = 20;

/** The sentence that was read aloud: a segment of an article, a podcast, a lesson … */
export type FollowReadingSentence = {
  userId: string;
  targetType: string;
  targetId: string;
  segmentIndex: number;
};

/** The learner's own recording of a sentence. There is one a sentence, the latest. */
export type FollowReadingHistoryRecord = FollowReadingSentence & {
  id: string;
  russianText: string;
  chineseText: string | null;
  audioMimeType: string;
  audioByteSize: number;
  audioDurationMs: number;
  /**
   * Sorted and compared as text, so the order is right only while all records write their time in
   * one format, such as `2026-01-01T10:00:00.000Z`.
   */
  createdAt: string;
};

/**
 * The place of the last record of a page. The id is needed too, since several records can have the
 * same time.
 */
export type FollowReadingHistoryCursor = { createdAt: string; id: string };

export type FollowReadingHistoryPage = {
  items: FollowReadingHistoryRecord[];
  nextCursor: FollowReadingHistoryCursor | null;
};

/**
 * `name` and `uriColumn` must agree with the table that is created below.
 */
const TABLE: RecordTable = {
  name: 'follow_reading_history',
  uriColumn: 'storage_uri',
  folder: 'follow-reading',
};

/**
 * The columns count only where the table does not exist yet; a column added here does not reach a
 * table already made. The first index follows the order of the pages, the second serves the search
 * for one sentence.
 */
const openHistory = createHistoryOpener(
  'follow_reading_history',
  `
    id text primary key not null,
    user_id text not null,
    target_type text not null,
    target_id text not null,
    segment_index integer not null,
    russian_text text not null,
    chinese_text text,
    audio_mime_type text not null,
    audio_byte_size integer not null,
    audio_duration_ms integer not null,
    created_at text not null,
    storage_uri text not null`,
  (database) =>
    database.execAsync(`
      create index if not exists follow_reading_history_user_created_idx
        on follow_reading_history (user_id, created_at desc, id desc);
      create index if not exists follow_reading_history_user_target_segment_idx
        on follow_reading_history (user_id, target_type, target_id, segment_index);`),
);

/**
 * The same sentence gives the same id each time. Encoding keeps colons inside the user and target
 * ids apart from those that separate the parts: target `a/b:c` of `anna` gives
 * `follow-reading:anna:podcast:a%2Fb%3Ac:0`.
 */
export function createFollowReadingHistoryRecordId(sentence: FollowReadingSentence): string {
  return [
    'follow-reading',
    encodeURIComponent(sentence.userId.trim()),
    sentence.targetType,
    encodeURIComponent(sentence.targetId),
    sentence.segmentIndex,
  ].join(':');
}

export function buildFollowReadingHistoryRecord(
  input: FollowReadingHistoryRecord,
): FollowReadingHistoryRecord {
  // Copied field by field, so that the `audioBase64` of a save does not get into the record that
  // is returned. A translation that is empty or only spaces becomes null. The user id is stored
  // trimmed, while the queries below compare it as given, so they need it trimmed too.
  return {
    id: input.id,
    userId: input.userId.trim(),
    targetType: input.targetType,
    targetId: input.targetId,
    segmentIndex: input.segmentIndex,
    russianText: input.russianText.trim(),
    chineseText: input.chineseText?.trim() || null,
    audioMimeType: input.audioMimeType,
    audioByteSize: input.audioByteSize,
    audioDurationMs: input.audioDurationMs,
    createdAt: input.createdAt,
  };
}

/** Replaces the earlier recording of the same sentence. */
export async function saveFollowReadingHistoryRecord(
  input: FollowReadingHistoryRecord & { audioBase64: string },
): Promise<FollowReadingHistoryRecord> {
  const record = buildFollowReadingHistoryRecord(input);
  const folder = getRecordFolder(TABLE, record.userId);
  // Without a folder there is nowhere to put the audio, so the save ends before a row or a file is
  // touched.
  if (!folder) throw new Error('FOLLOW_READING_HISTORY_STORAGE_UNAVAILABLE');

  await saveRecordWithFile(await openHistory(), {
    folder,
    id: record.id,
    extension: getAudioExtension(record.audioMimeType),
    writeFile: (uri) => writeFileAsBase64(uri, input.audioBase64),
    // Gets the address of the new file, which the row must hold, and returns the addresses of the
    // files it replaces, so that these can be removed.
    writeRows: async (transaction, uri) => {
      const sentence = [record.userId, record.targetType, record.targetId, record.segmentIndex];
      // Has to come before the delete, after which nothing would tell where the earlier files are.
      const earlier = await transaction.getAllAsync<{ uri: string }>(
        `select storage_uri as uri from follow_reading_history where ${IS_SENTENCE}`,
        sentence,
      );
      // Goes by the sentence and not by the id, so an earlier row goes even if its id was made
      // differently. With the same id left in place, the plain insert below would fail on the
      // primary key.
      await transaction.runAsync(`delete from follow_reading_history where ${IS_SENTENCE}`, sentence);
      await insertRow(transaction, 'follow_reading_history', {
        id: record.id,
        user_id: record.userId,
        target_type: record.targetType,
        target_id: record.targetId,
        segment_index: record.segmentIndex,
        russian_text: record.russianText,
        chinese_text: record.chineseText,
        audio_mime_type: record.audioMimeType,
        audio_byte_size: record.audioByteSize,
        audio_duration_ms: record.audioDurationMs,
        created_at: record.createdAt,
        storage_uri: uri,
      });
      return earlier.map((row) => row.uri);
    },
  });
  return record;
}

/** The newest first. The history has no limit, so it is read in pages, each from where the last one ended. */
export async function getFollowReadingHistoryPage({
  userId,
  targetType,
  cursor,
  limit,
}: {
  userId: string;
  targetType?: string;
  cursor?: FollowReadingHistoryCursor | null;
  limit: number;
}): Promise<FollowReadingHistoryPage> {
  const conditions = ['user_id = ?'];
  // The values must stand in the order of their question marks: user, target type, cursor, and the
  // limit last.
  const params: SqlValue[] = [userId];
  if (targetType) {
    conditions.push('target_type = ?');
    params.push(targetType);
  }
  if (cursor) {
    // Compares the time first and the id only where times are equal, just as the rows are sorted.
    // After the cursor 10:01 with id `b` come id `a` of 10:01 and then all that is earlier than
    // 10:01.
    conditions.push('(created_at, id) < (?, ?)');
    params.push(cursor.createdAt, cursor.id);
  }
  const database = await openHistory();
  // One row more than asked for tells whether there is another page.
  const rows = await database.getAllAsync<FollowReadingHistoryRecord>(
    `${SELECT_RECORDS} where ${conditions.join(' and ')} order by created_at desc, id desc limit ?`,
    [...params, limit + 1],
  );
  const items = rows.slice(0, limit);
  // With a limit of 20, 21 rows give 20 items and a cursor at the twentieth; the extra row is
  // dropped and opens the next page. With 20 rows or fewer there is no cursor, so no empty page
  // follows.
  const last = rows.length > limit ? items.at(-1) : undefined;
  return { items, nextCursor: last ? { createdAt: last.createdAt, id: last.id } : null };
}

export async function getFollowReadingHistoryRecordByTarget(
  sentence: FollowReadingSentence,
): Promise<FollowReadingHistoryRecord | null> {
  const database = await openHistory();
  // The table does not force a sentence to be unique, so the newest row is taken should there be
  // several.
  return database.getFirstAsync<FollowReadingHistoryRecord>(
    `${SELECT_RECORDS} where ${IS_SENTENCE} order by created_at desc, id desc limit 1`,
    [sentence.userId, sentence.targetType, sentence.targetId, sentence.segmentIndex],
  );
}

/** An address to play the recording from. Give it back with `releaseFollowReadingHistoryAudioUri`. */
export async function resolveFollowReadingHistoryAudioUri({
  userId,
  id,
}: {
  userId: string;
  id: string;
}): Promise<string> {
  const database = await openHistory();
  // User and id must both match: an id of another user counts as not found.
  const record = await database.getFirstAsync<{ uri: string }>(
    'select storage_uri as uri from follow_reading_history where user_id = ? and id = ?',
    [userId, id],
  );
  if (!record) throw new Error('FOLLOW_READING_HISTORY_AUDIO_NOT_FOUND');
  // The stored address is not used as it stands, since the documents folder can have moved since
  // the recording was saved.
  return createViewUri(locateRecordFile(TABLE, userId, record.uri));
}

export function releaseFollowReadingHistoryAudioUri(uri: string): void {
  releaseViewUri(uri);
}

export async function deleteFollowReadingHistoryRecord(record: {
  userId: string;
  id: string;
}): Promise<void> {
  await deleteRecordWithFile(await openHistory(), TABLE, record);
}

/** Gives the ids of records that could not be removed. */
export async function clearFollowReadingHistory({
  userId,
}: {
  userId: string;
}): Promise<{ failedIds: string[] }> {
  return clearRecordsWithFiles(await openHistory(), TABLE, userId);
}

/**
 * Removes files that no row names, such as one whose save was cut off before its rows were kept.
 */
export async function deleteLeftoverRecordings(): Promise<void> {
  await deleteLeftoverFiles(await openHistory(), TABLE);
}

/**
 * Its four values must be passed in this order: user, target type, target id, segment.
 */
const IS_SENTENCE = 'user_id = ? and target_type = ? and target_id = ? and segment_index = ?';

/**
 * The aliases are the field names of `FollowReadingHistoryRecord`, so rows are returned as records
 * without being converted. A new field has to be added here as well as to the insert.
 */
const SELECT_RECORDS = `
  select id, user_id as userId, target_type as targetType, target_id as targetId,
         segment_index as segmentIndex, russian_text as russianText, chinese_text as chineseText,
         audio_mime_type as audioMimeType, audio_byte_size as audioByteSize,
         audio_duration_ms as audioDurationMs, created_at as createdAt
  from follow_reading_history`;

/**
 * The type is compared whole, and one that is not listed gets `.wav`.
 */
function getAudioExtension(mimeType: string): string {
  switch (mimeType) {
    case 'audio/3gpp':
      return '.3gp';
    case 'audio/webm':
      return '.webm';
    case 'audio/mp4':
      return '.m4a';
    default:
      return '.wav';
  }
}
