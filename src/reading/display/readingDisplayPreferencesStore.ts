import { useEffect, useSyncExternalStore } from 'react';

import { hasSameFields } from '@/platform/hasSameFields';
import { createSerialQueue } from '@/platform/serialQueue';
import { resolvePreferenceStorage, type PreferenceStorageChoice } from '@/storage/preferenceStorage';
import {
  DEFAULT_READING_DISPLAY_PREFERENCES,
  normalizeReadingDisplayPreferences,
  type ReadingDisplayPreferences,
} from './readingDisplayPreferences';

export const READING_DISPLAY_PREFERENCES_KEY = 'brisvanel:reading-display-preferences';

/** Holds the preferences for every screen that shows them, and keeps them on the device. */
export function createReadingDisplayPreferencesStore({
  storage,
}: { storage?: PreferenceStorageChoice } = {}) {
  let preferences = DEFAULT_READING_DISPLAY_PREFERENCES;
  let revision = 0;
  let hydration: Promise<void> | undefined;
  const listeners = new Set<() => void>();
  const writeInOrder = createSerialQueue();

  function change(next: ReadingDisplayPreferences) {
    preferences = next;
    listeners.forEach((listener) => listener());
  }

  async function readStored() {
    const revisionBefore = revision;
    const stored = await readStoredReadingDisplayPreferences(storage);
    // What the learner has chosen meanwhile is newer.
    if (revision === revisionBefore && !hasSameFields(stored, preferences)) change(stored);
  }

  return {
    getSnapshot: () => preferences,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    /** Reads the device once, however often it is called. */
    hydrate: () => (hydration ??= readStored()),
    /** Shows the change at once; the promise ends when it is written, or could not be. */
    update(changes: Partial<ReadingDisplayPreferences>): Promise<void> {
      revision += 1;
      const next = normalizeReadingDisplayPreferences({ ...preferences, ...changes });
      change(next);
      return writeInOrder(() => saveStoredReadingDisplayPreferences(next, storage)).catch(() => {});
    },
  };
}

async function readStoredReadingDisplayPreferences(
  choice: PreferenceStorageChoice,
): Promise<ReadingDisplayPreferences> {
  try {
    const storage = await resolvePreferenceStorage(choice);
    const text = await storage?.getItem(READING_DISPLAY_PREFERENCES_KEY);
    return text ? normalizeReadingDisplayPreferences(JSON.parse(text)) : DEFAULT_READING_DISPLAY_PREFERENCES;
  } catch {
    return DEFAULT_READING_DISPLAY_PREFERENCES;
  }
}

async function saveStoredReadingDisplayPreferences(
  preferences: ReadingDisplayPreferences,
  choice: PreferenceStorageChoice,
): Promise<void> {
  const storage = await resolvePreferenceStorage(choice);
  const record = { ...preferences, fontFamily: preferences.fontFamily ?? null };
  await storage?.setItem(READING_DISPLAY_PREFERENCES_KEY, JSON.stringify(record));
}

export const readingDisplayPreferencesStore = createReadingDisplayPreferencesStore();

const { getSnapshot, subscribe, hydrate, update } = readingDisplayPreferencesStore;

const setters = {
  setBackgroundColor: (backgroundColor: string) => void update({ backgroundColor }),
  setFontFamily: (fontFamily: string | undefined) => void update({ fontFamily }),
  setTextColor: (textColor: string) => void update({ textColor }),
  setTextSize: (textSize: number) => void update({ textSize }),
};

export function useReadingDisplayPreferences() {
  const preferences = useSyncExternalStore(subscribe, getSnapshot);
  useEffect(() => void hydrate(), []);
  return { ...preferences, ...setters };
}
