import * as FileSystem from 'expo-file-system/legacy';
import { makeDirectory, writeFileAsBase64 } from '@/platform/files/fileStore';
import {
  beginnerVillageCacheKey,
  readBeginnerVillageCache,
  writeBeginnerVillageCache,
} from '@/storage/beginnerVillageCache';
import {
  buildDictionaryChineseSearchHistoryItem,
  getDictionarySearchHistory,
  saveDictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';
import {
  createFollowReadingHistoryRecordId,
  getFollowReadingHistoryPage,
  saveFollowReadingHistoryRecord,
} from '@/storage/followReadingHistory';
import { listConversations, saveCompletedTurn } from '@/storage/scenarioDialogueHistory';
import { readAccountDeletionCleanupMarker, readAuthTokens, saveAuthTokens } from '@/storage/secureRecords';
import { readStoredVocabPracticeMode, saveStoredVocabPracticeMode } from '@/storage/vocabPracticeMode';
import { deviceFiles } from '../../test/deviceFiles';
import {
  clearDeletedAccountLocalData,
  retryPendingAccountDeletionLocalCleanup,
} from './deletedAccountCleanup';
import { KEPT_KEY, queryClient } from './queryClient';

async function practiseAs(userId: string) {
  const sentence = { userId, targetType: 'podcast', targetId: 'p1', segmentIndex: 0 };
  await saveFollowReadingHistoryRecord({
    ...sentence,
    id: createFollowReadingHistoryRecordId(sentence),
    russianText: 'Привет!',
    chineseText: null,
    audioMimeType: 'audio/mp4',
    audioByteSize: 5,
    audioDurationMs: 500,
    audioBase64: btoa('voice'),
    createdAt: '2026-01-01',
  });
  await saveCompletedTurn({
    userId,
    scenarioId: 'cafe',
    scenarioTitleSnapshot: '咖啡馆',
    voiceSnapshot: 'alena',
    targetLanguageSnapshot: 'zh',
    userText: 'Кофе!',
    assistantText: 'Конечно!',
  });
  await saveStoredVocabPracticeMode({ userId, collectionId: 'book', mode: 'radio' });
  const village = { release: { id: 'r1' }, alphabet: [{ id: 'a' }] };
  await writeBeginnerVillageCache(beginnerVillageCacheKey(userId), village);
  await makeDirectory(`file:///documents/ai-dubbing/${userId}/`, { intermediates: true });
  await writeFileAsBase64(`file:///documents/ai-dubbing/${userId}/job.mp3`, btoa('audio'));
  queryClient.setQueryData([KEPT_KEY, userId], 'Я живу');
}

async function findRecords(userId: string) {
  const recordings = await getFollowReadingHistoryPage({ userId, limit: 10 });
  const village = await readBeginnerVillageCache(beginnerVillageCacheKey(userId));
  return {
    recordings: recordings.items.length,
    dialogues: (await listConversations(userId)).length,
    practiceMode: await readStoredVocabPracticeMode({ userId, collectionId: 'book' }),
    village: village?.release.id,
    essay: queryClient.getQueryData([KEPT_KEY, userId]),
  };
}

const remove = jest.mocked(FileSystem.deleteAsync);
const removeFile = remove.getMockImplementation()!;

/** The device refuses to delete recordings of these users. */
function protectRecordingsOf(...userIds: string[]) {
  remove.mockImplementation(async (uri, options) => {
    if (userIds.some((userId) => uri.includes(`/${userId}/`))) throw new Error('in use');
    return removeFile(uri, options);
  });
}

test('nothing of a deleted account stays, and other learners keep their records', async () => {
  await practiseAs('anna');
  await practiseAs('boris');
  await saveAuthTokens({ accessToken: 'token of anna' });
  await saveDictionarySearchHistoryItem(buildDictionaryChineseSearchHistoryItem('早上'));
  queryClient.setQueryData(['vocab', 'anna'], 'words');
  for (const left of [
    'documents/Audio/1.3gp',
    'cache/uploads/1.3gp',
    'cache/Camera/1.jpg',
    'cache/ImagePicker/1.jpg',
  ]) {
    deviceFiles.set(`file:///${left}`, Buffer.from('what nobody has kept'));
  }

  expect(await clearDeletedAccountLocalData('anna')).toEqual({ pendingRetry: false });

  expect(await findRecords('anna')).toEqual({
    recordings: 0,
    dialogues: 0,
    practiceMode: 'traditional',
    village: undefined,
    essay: undefined,
  });
  expect(await findRecords('boris')).toEqual({
    recordings: 1,
    dialogues: 1,
    practiceMode: 'radio',
    village: 'r1',
    essay: 'Я живу',
  });
  expect([...deviceFiles.keys()]).toEqual([
    expect.stringContaining('/boris/'),
    expect.stringContaining('/boris/'),
  ]);
  expect(await readAuthTokens()).toEqual({ accessToken: null });
  expect(await getDictionarySearchHistory()).toEqual([]);
  expect(queryClient.getQueryData(['vocab', 'anna'])).toBeUndefined();
  expect(await readAccountDeletionCleanupMarker()).toBeNull();
});

test('what can not be deleted is tried again at each start, also after further accounts are deleted', async () => {
  for (const userId of ['anna', 'boris', 'clara']) await practiseAs(userId);
  protectRecordingsOf('anna', 'boris');

  expect(await clearDeletedAccountLocalData('anna')).toEqual({ pendingRetry: true });
  expect(await readAccountDeletionCleanupMarker()).toEqual({ userId: 'anna' });
  expect(await clearDeletedAccountLocalData('boris')).toEqual({ pendingRetry: true });
  expect(await clearDeletedAccountLocalData('clara')).toEqual({ pendingRetry: false });
  expect(await findRecords('anna')).toMatchObject({ recordings: 1, dialogues: 0 });

  protectRecordingsOf('boris');
  await retryPendingAccountDeletionLocalCleanup();
  expect(await findRecords('anna')).toMatchObject({ recordings: 0, dialogues: 0 });

  protectRecordingsOf();
  await retryPendingAccountDeletionLocalCleanup();
  expect(deviceFiles.size).toBe(0);
  expect(await readAccountDeletionCleanupMarker()).toBeNull();
});
