import { resolvePreferenceStorage, type PreferenceStorageChoice } from './preferenceStorage';

type PreferenceOptions<Scope, Value> = {
  /** Whose setting, and for what: the scope holds all that the key depends on. */
  getKey: (scope: Scope) => string;
  /** Undefined for a text that says nothing. Where it throws, that counts as nothing too. */
  parse: (text: string) => Value | undefined;
  format?: (value: Value) => string;
};

/**
 * A setting that stays on this device:
 *
 * ```ts
 * const groupSize = createPreference({
 *   getKey: ({ userId, bookId }: Book) => buildUserPreferenceKey('brisvanel:group-size', userId, bookId),
 *   parse: (text) => readGroupSize(text),
 * });
 *
 * await groupSize.save(book, 20);
 * const size = (await groupSize.read(book)) ?? DEFAULT_GROUP_SIZE;
 * ```
 *
 * Where the device has no storage, nothing is kept. A storage that fails rejects: the caller knows whether a
 * learner should hear of it.
 */
export function createPreference<Scope, Value>({
  getKey,
  parse,
  format = String,
}: PreferenceOptions<Scope, Value>) {
  type Place = Scope & { storage?: PreferenceStorageChoice };

  function readText(text: string): Value | undefined {
    try {
      return parse(text);
    } catch {
      return undefined;
    }
  }

  return {
    async read(place: Place): Promise<Value | undefined> {
      const storage = await resolvePreferenceStorage(place.storage);
      const text = await storage?.getItem(getKey(place));
      return text ? readText(text) : undefined;
    },
    /** A value that would read as nothing isn't written. */
    async save(place: Place, value: Value): Promise<void> {
      const text = format(value);
      if (readText(text) === undefined) return;
      const storage = await resolvePreferenceStorage(place.storage);
      await storage?.setItem(getKey(place), text);
    },
    async clear(place: Place): Promise<void> {
      const storage = await resolvePreferenceStorage(place.storage);
      await (storage?.removeItem?.(getKey(place)) ?? storage?.setItem(getKey(place), ''));
    },
  };
}
