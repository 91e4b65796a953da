/*
 * Keeps the texts recognised on photos in one table without a user column, so all who use the
 * device share the list. A save takes a time later than the newest entry, adds the row and then
 * drops what exceeds the limit.
 */
import { createHistoryOpener, insertRow, keepNewestRows, readNextTime } from './historyDatabase';

const PHOTO_OCR_HISTORY_LIMIT = 50;

/** A text that was recognised on a photo. */
export type OcrHistoryEntry = {
  id: string;
  recognizedText: string;
  sourceLanguage: string;
  createdAt: string;
};

const openHistory = createHistoryOpener(
  'photo_ocr_history',
  `
      id text primary key not null,
      recognizedText text not null,
      sourceLanguage text not null default 'ru',
      createdAt text not null`,
);

export async function saveOcrHistory({
  recognizedText,
  sourceLanguage,
}: {
  recognizedText: string;
  sourceLanguage: string;
}): Promise<void> {
  const database = await openHistory();
  // Were the newest entry at 5000 ms and the clock set back to 3000, this would give 5001. The new
  // entry thus stays first in the list and is not the one dropped below.
  const time = await readNextTime(database, 'photo_ocr_history', { timeColumn: 'createdAt' });
  const entry: OcrHistoryEntry = {
    id: `ocr-${Date.now()}-${Math.random().toString(36).slice(2, 7)}`,
    recognizedText,
    sourceLanguage,
    createdAt: new Date(time).toISOString(),
  };
  await insertRow(database, 'photo_ocr_history', entry);
  // Comes after the insert, so the new row counts: the 51st entry pushes out the oldest.
  await keepNewestRows(database, 'photo_ocr_history', {
    timeColumn: 'createdAt',
    limit: PHOTO_OCR_HISTORY_LIMIT,
  });
}

/** The newest first. */
export async function loadOcrHistory(): Promise<OcrHistoryEntry[]> {
  const database = await openHistory();
  return database.getAllAsync(
    `select id, recognizedText, sourceLanguage, createdAt from photo_ocr_history
     order by createdAt desc, rowid desc`,
  );
}

export async function deleteOcrHistoryEntry(id: string): Promise<void> {
  const database = await openHistory();
  await database.runAsync('delete from photo_ocr_history where id = ?', [id]);
}

export async function clearOcrHistory(): Promise<void> {
  const database = await openHistory();
  await database.runAsync('delete from photo_ocr_history');
}
