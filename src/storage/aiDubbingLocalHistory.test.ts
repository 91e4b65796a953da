import { openPlatformDatabaseAsync } from '@/platform/database';
import { makeDirectory, writeFileAsBase64 } from '@/platform/fileStore';
import { deviceFiles } from '../../test/deviceFiles';
import { clearAiDubbingLocalHistory } from './aiDubbingLocalHistory';
import { HISTORY_DATABASE, insertRow } from './historyDatabase';

test('clearing removes the audio and rows of one user only', async () => {
  const database = await openPlatformDatabaseAsync(HISTORY_DATABASE);
  await clearAiDubbingLocalHistory({ userId: 'nobody yet' });
  for (const userId of ['wechat:1', 'wechat:2']) {
    const path = `ai-dubbing/${encodeURIComponent(userId)}/`;
    await makeDirectory(`file:///documents/${path}`, { intermediates: true });
    await writeFileAsBase64(`file:///documents/${path}job.mp3`, btoa('audio'));
    await insertRow(database, 'ai_dubbing_local_history', {
      id: `job of ${userId}`,
      user_id: userId,
      project_id: 'project',
      title: '早上好',
      mode: 'single',
      created_at: '2026-01-01',
      audio_mime_type: 'audio/mpeg',
      download_status: 'ready',
      storage_uri: `${path}job.mp3`,
    });
  }

  await clearAiDubbingLocalHistory({ userId: 'wechat:1' });
  // An id without a name of its own must not take everyone's folder along.
  await clearAiDubbingLocalHistory({ userId: '..' });

  expect([...deviceFiles.keys()]).toEqual(['file:///documents/ai-dubbing/wechat%3A2/job.mp3']);
  expect(await database.getAllAsync('select user_id from ai_dubbing_local_history')).toEqual([
    { user_id: 'wechat:2' },
  ]);
});
