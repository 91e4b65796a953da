import {
  ensureLessonSelectionIndexLoaded,
  lessonSelectionHistoryKey,
  readLessonSelectionHistory,
  writeLessonSelectionHistory,
} from './lessonSelectionHistory';
import { getDefaultPreferenceStorage, type PreferenceStorage } from './preferenceStorage';
import { readStoredVocabPracticeMode, saveStoredVocabPracticeMode } from './vocabPracticeMode';

const DATABASE_FILE = './brisvanel-local-preferences.db';
const mode = { userId: 'anna', collectionId: 'book' };
const lesson = { userId: 'anna', contentKey: 'question:1:choice' };

/** The application starts again on the same device. */
function restart() {
  jest.resetModules();
  return jest.requireActual<typeof import('./vocabPracticeMode')>('./vocabPracticeMode');
}

// No web storage here, as on a phone: preferences live in their database.
test('preferences are replaced, removed, and still there after a restart', async () => {
  await saveStoredVocabPracticeMode({ ...mode, mode: 'choice' });
  await saveStoredVocabPracticeMode({ ...mode, mode: 'radio' });
  await writeLessonSelectionHistory({ ...lesson, index: 12 });

  const restarted = restart();

  expect(await restarted.readStoredVocabPracticeMode(mode)).toBe('radio');
  expect(await restarted.readStoredVocabPracticeMode({ ...mode, userId: 'boris' })).toBe('traditional');
  const storage = await getDefaultPreferenceStorage();
  await storage?.removeItem?.(lessonSelectionHistoryKey(lesson.userId, lesson.contentKey));
  expect(await readLessonSelectionHistory(lesson)).toBeNull();
});

test('where the database can not be opened, the learner goes without until the next start', async () => {
  const file = sqliteFiles.get(DATABASE_FILE) ?? null;
  sqliteFiles.set(DATABASE_FILE, null);
  const broken = restart();

  await broken.saveStoredVocabPracticeMode({ ...mode, mode: 'flashcard' });
  expect(await broken.readStoredVocabPracticeMode({ ...mode, fallback: 'dictation' })).toBe('dictation');

  sqliteFiles.set(DATABASE_FILE, file);
  expect(await broken.readStoredVocabPracticeMode({ ...mode, fallback: 'dictation' })).toBe('dictation');
  const restarted = restart();
  expect(await restarted.readStoredVocabPracticeMode(mode)).toBe('radio');
});

test('without a storage nothing is read from the default one', async () => {
  await saveStoredVocabPracticeMode({ ...mode, mode: 'radio' });

  expect(await readStoredVocabPracticeMode({ ...mode, storage: null })).toBe('traditional');
  expect(await readStoredVocabPracticeMode({ ...mode, storage: undefined })).toBe('radio');
});

test.each([
  { userId: null, key: 'brisvanel:lesson-selection-history:guest:vocab%3A1' },
  { userId: '  ', key: 'brisvanel:lesson-selection-history:guest:vocab%3A1' },
  { userId: 'a:b', key: 'brisvanel:lesson-selection-history:a%3Ab:vocab%3A1' },
])('the key of user "$userId" is $key', ({ userId, key }) => {
  expect(lessonSelectionHistoryKey(userId, 'vocab:1')).toBe(key);
});

test.each([
  ['12', 12],
  [' 12 ', 12],
  ['', null],
  ['   ', null],
  ['-1', null],
  ['3.5', null],
  ['1e3', null],
  ['9007199254740993', null],
])('a stored lesson "%s" is read as %s', async (stored, index) => {
  const storage: PreferenceStorage = { getItem: async () => stored, setItem: jest.fn() };
  expect(await readLessonSelectionHistory({ ...lesson, storage })).toBe(index);
});

test('a lesson that is none is not stored, and a failing storage troubles nobody', async () => {
  const fail = jest.fn(() => Promise.reject(new Error('disk full')));
  const storage = { getItem: fail, setItem: fail };

  await writeLessonSelectionHistory({ ...lesson, storage, index: 2.5 });
  expect(fail).not.toHaveBeenCalled();

  await writeLessonSelectionHistory({ ...lesson, storage, index: 2 });
  expect(await readLessonSelectionHistory({ ...lesson, storage })).toBeNull();
});

test.each([
  { target: 45, loaded: 20, pages: [40, 60], found: true },
  { target: 45, loaded: 20, pages: [40, 40], found: false },
  { target: 5, loaded: 10, pages: [], found: true },
  { target: -1, loaded: 10, pages: [], found: false },
])('lesson $target, of $loaded loaded and pages up to $pages: $found', async (given) => {
  const pages = [...given.pages];
  const found = await ensureLessonSelectionIndexLoaded({
    initialState: { loadedCount: given.loaded, hasNextPage: true },
    loadNextPage: async () => ({ loadedCount: pages.shift() ?? NaN, hasNextPage: true }),
    targetIndex: given.target,
  });

  expect(found).toBe(given.found);
  expect(pages).toEqual([]);
});
