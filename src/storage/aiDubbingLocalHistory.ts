import { createHistoryOpener } from './historyDatabase';
import { deleteUserFolder } from './recordFiles';

/** Under the documents directory; in it, each user has a folder of his own. */
const FOLDER = 'ai-dubbing';

const openHistory = createHistoryOpener((database) =>
  database.execAsync(`
    create table if not exists ai_dubbing_local_history (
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
      storage_uri text
    );
    create index if not exists ai_dubbing_local_history_user_created_idx
      on ai_dubbing_local_history (user_id, created_at desc, id desc);`),
);

/** Removes all that AI dubbing has made for a user. The rows stay while the audio can't be deleted. */
export async function clearAiDubbingLocalHistory({ userId }: { userId: string }): Promise<void> {
  const database = await openHistory();
  await deleteUserFolder(FOLDER, userId);
  await database.runAsync('delete from ai_dubbing_local_history where user_id = ?', [userId]);
}
