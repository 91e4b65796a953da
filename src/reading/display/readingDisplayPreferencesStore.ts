/*
 * Keeps one set of reading preferences in memory, tells the subscribed screens of each change and
 * saves it to the device. A screen starts with the defaults, and the first use of the hook starts
 * reading the stored record. That record replaces the defaults unless the learner has changed
 * something first.
 */
import { useEffect, useSyncExternalStore } from 'react';

import { hasSameFields } from '@/platform/hasSameFields';
import { createSerialQueue } from '@/platform/serialQueue';
import { createPreference } from '@/storage/createPreference';
import type { PreferenceStorageChoice } from '@/storage/preferenceStorage';
import {
  DEFAULT_READING_DISPLAY_PREFERENCES,
  normalizeReadingDisplayPreferences,
  type ReadingDisplayPreferences,
} from './readingDisplayPreferences';

export const READING_DISPLAY_PREFERENCES_KEY = 'brisvanel:reading-display-preferences';

const storedPreferences = createPreference({
  getKey: (_device: object) => READING_DISPLAY_PREFERENCES_KEY,
  parse: (text) => normalizeReadingDisplayPreferences(JSON.parse(text)),
  // JSON leaves out undefined fields, so the system font is written as null. When read, null
  // matches no offered family and becomes undefined again.
  format: (preferences) => JSON.stringify({ ...preferences, fontFamily: preferences.fontFamily ?? null }),
});

/** Holds the preferences for every screen that shows them, and keeps them on the device. */
export function createReadingDisplayPreferencesStore({
  storage,
}: { storage?: PreferenceStorageChoice } = {}) {
  let preferences = DEFAULT_READING_DISPLAY_PREFERENCES;
  // Counts the learner's changes, so that a slow read can tell whether it has been overtaken.
  let revision = 0;
  let hydration: Promise<void> | undefined;
  const listeners = new Set<() => void>();
  const writeInOrder = createSerialQueue();

  function change(next: ReadingDisplayPreferences) {
    // The object is replaced, never altered: React compares snapshots by identity and would miss a
    // change made in place.
    preferences = next;
    listeners.forEach((listener) => listener());
  }

  async function readStored() {
    const revisionBefore = revision;
    // A failed read counts as nothing stored, and the current preferences stay.
    const stored = await storedPreferences.read({ storage }).catch(() => undefined);
    // What the learner has chosen meanwhile is newer.
    if (stored && revision === revisionBefore && !hasSameFields(stored, preferences)) change(stored);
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
      // Normalized after merging, so a size of 40 is shown and saved as 24. A `fontFamily` given
      // as undefined overwrites the old one.
      const next = normalizeReadingDisplayPreferences({ ...preferences, ...changes });
      change(next);
      // A failed write is swallowed, and the choice stays in memory.
      return writeInOrder(() => storedPreferences.save({ storage }, next)).catch(() => {});
    },
  };
}

export const readingDisplayPreferencesStore = createReadingDisplayPreferencesStore();

/**
 * These can be taken off the store because they use its closure and not `this`.
 */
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
