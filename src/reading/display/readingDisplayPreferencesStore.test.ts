/*
 * Checks the preferences store against a storage held in memory: the order of writes, the race
 * between reading and choosing, and what is kept of damaged or outdated records. Each test makes
 * its own store, so nothing carries over from the shared one.
 */
import type { PreferenceStorage } from '@/storage/preferenceStorage';
import { DEFAULT_READING_DISPLAY_PREFERENCES } from './readingDisplayPreferences';
import {
  createReadingDisplayPreferencesStore,
  READING_DISPLAY_PREFERENCES_KEY,
} from './readingDisplayPreferencesStore';

const defaults = DEFAULT_READING_DISPLAY_PREFERENCES;
const night = { backgroundColor: '#21342f', textColor: '#f4ead7' };

/**
 * Stands in for the device with a single slot. The returned `device` lets a test look at the text
 * that was really written.
 */
function keepOnDevice(stored: string | null) {
  const device = { stored };
  const storage: PreferenceStorage = {
    getItem: async (key) => (key === READING_DISPLAY_PREFERENCES_KEY ? device.stored : null),
    setItem: async (_key, value) => void (device.stored = value),
  };
  return { device, storage };
}

test('changes are kept in their order, with null for the font of the system', async () => {
  const { device, storage } = keepOnDevice(null);
  const store = createReadingDisplayPreferencesStore({ storage });
  const seen: number[] = [];
  store.subscribe(() => seen.push(store.getSnapshot().textSize));

  // Not awaited, so the second update comes while the first write may still be under way.
  void store.update({ ...night, fontFamily: 'Georgia', textSize: 18 });
  await store.update({ fontFamily: undefined, textSize: 40 });

  // Both changes were shown, and 40 was cut to the largest size.
  expect(seen).toEqual([18, 24]);
  expect(JSON.parse(device.stored!)).toEqual({ ...defaults, ...night, fontFamily: null, textSize: 24 });
  // A second store on the same storage plays a restart: the stored null must come back as no
  // family.
  const restarted = createReadingDisplayPreferencesStore({ storage });
  await restarted.hydrate();
  expect(restarted.getSnapshot()).toEqual({ ...defaults, ...night, textSize: 24 });
});

test('a choice made before the stored one has been read stays', async () => {
  const { storage } = keepOnDevice(JSON.stringify({ ...night, textSize: 20 }));
  const store = createReadingDisplayPreferencesStore({ storage });
  const hydration = store.hydrate();
  void store.update({ textSize: 15 });
  await hydration;
  // The stored night colours are dropped as well, since the stored record is taken whole or not at
  // all.
  expect(store.getSnapshot()).toEqual({ ...defaults, textSize: 15 });
});

// 15.5 is rounded, "18" is refused for being a string, and "#FFFFFF" fails because colours are
// compared letter by letter.
test.each([
  { stored: '{"textSize":15.5,"fontFamily":"Georgia"}', read: { textSize: 16, fontFamily: 'Georgia' } },
  { stored: '{"textSize":"18","fontFamily":"Comic Sans"}', read: {} },
  { stored: '{"backgroundColor":"#FFFFFF","textColor":"#f4ead7"}', read: { textColor: '#f4ead7' } },
  { stored: '[1]', read: {} },
  { stored: 'дом', read: {} },
])('of $stored is kept what is still offered', async ({ stored, read }) => {
  const store = createReadingDisplayPreferencesStore(keepOnDevice(stored));
  await store.hydrate();
  expect(store.getSnapshot()).toEqual({ ...defaults, ...read });
});
