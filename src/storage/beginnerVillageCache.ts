import { createHistoryOpener, replaceRow } from './historyDatabase';

/** What readers of the cache may rely on. The rest of the bundle is kept as it came. */
export type CachedBeginnerVillageBundle = {
  release: { id: string };
  alphabet: { id: string; exampleAudioUrl?: string | null }[];
  phonics: unknown[];
  vocabularyTopics: unknown[];
  dialogues: { id: string }[];
  /** By the dialogue's id. */
  dialogueDetails: Record<string, { utterances: { id: string; audioUrl?: string | null }[] } | undefined>;
};

const openCache = createHistoryOpener((database) =>
  database.execAsync(`
    create table if not exists beginner_village_cache (
      cache_key text primary key not null,
      release_id text not null,
      payload text not null,
      updated_at text not null
    )`),
);

const bundles = new Map<string, CachedBeginnerVillageBundle>();

export function beginnerVillageCacheKey(userId: string): string {
  return `v1:${encodeURIComponent(userId)}`;
}

/** The last complete bundle, or null, also when it can't be read. */
export async function readBeginnerVillageCache(key: string): Promise<CachedBeginnerVillageBundle | null> {
  const known = bundles.get(key);
  if (known) return known;
  try {
    const database = await openCache();
    const row = await database.getFirstAsync<{ payload: string }>(
      'select payload from beginner_village_cache where cache_key = ?',
      [key],
    );
    const stored: unknown = row && JSON.parse(row.payload);
    if (!isComplete(stored)) return null;
    bundles.set(key, stored);
    return stored;
  } catch {
    return null;
  }
}

/** Keeps a complete bundle and ignores any other. Where it can't be stored, it lasts until the next start. */
export async function writeBeginnerVillageCache(
  key: string,
  bundle: CachedBeginnerVillageBundle,
): Promise<void> {
  if (!isComplete(bundle)) return;
  bundles.set(key, bundle);
  try {
    const database = await openCache();
    await replaceRow(database, 'beginner_village_cache', {
      cache_key: key,
      release_id: bundle.release.id,
      payload: JSON.stringify(bundle),
      updated_at: new Date().toISOString(),
    });
  } catch {
    // The bundle in memory serves until then.
  }
}

function isComplete(value: unknown): value is CachedBeginnerVillageBundle {
  const bundle = value as Partial<CachedBeginnerVillageBundle> | null;
  return (
    Boolean(bundle?.release?.id) &&
    hasEntries(bundle?.alphabet) &&
    hasEntries(bundle?.phonics) &&
    hasEntries(bundle?.vocabularyTopics) &&
    hasEntries(bundle?.dialogues) &&
    bundle.dialogues.every(({ id }) => hasEntries(bundle.dialogueDetails?.[id]?.utterances))
  );
}

function hasEntries<Entry>(list: Entry[] | undefined): list is Entry[] {
  return Array.isArray(list) && list.length > 0;
}
