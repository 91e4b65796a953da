import type { PreferenceStorage } from '@/storage/preferenceStorage';
import { flashcardProgress } from './flashcardPreferences';

function createStorage() {
  const rows = new Map<string, string>();
  const storage: PreferenceStorage = {
    getItem: async (key) => rows.get(key) ?? null,
    setItem: async (key, value) => void rows.set(key, value),
  };
  return { rows, storage };
}

test.each([
  {
    deck: {
      userId: 'u1',
      collectionId: 'b 2',
      source: { groupIndex: '2', groupStart: '20', groupSize: '20' },
    },
    key: 'brisvanel:flashcard-progress:u1:wordCollection:b%202:::2:20:20:',
  },
  {
    deck: {
      userId: 'guest',
      collectionId: 't:9',
      source: {
        sourceType: 'beginnerVillage',
        releaseId: 'r1',
        topicId: 't:9',
        groupStart: '0',
        groupSize: '10',
      },
    },
    key: 'brisvanel:flashcard-progress:guest:beginnerVillage:t%3A9:r1:t%3A9::0:10:',
  },
] as const)('the place in a lesson is kept under $key until the lesson is through', async ({ deck, key }) => {
  const { rows, storage } = createStorage();
  const place = { ...deck, storage };

  await flashcardProgress.save(place, 'i7');
  expect([...rows]).toEqual([[key, 'i7']]);
  expect(await flashcardProgress.read(place)).toBe('i7');

  await flashcardProgress.clear(place);
  expect(await flashcardProgress.read(place)).toBeUndefined();
});
