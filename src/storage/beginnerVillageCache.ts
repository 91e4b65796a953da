import { createHistoryOpener, replaceRow } from './historyDatabase';

/** What readers of the cache may rely on. The rest of the bundle is kept as it came. */
export type CachedBeginnerVillageBundle = {
  release: { id: string };
  alphabet: { id: string; exampleAudioUrl?: string | null }[];
  /** What the learner has read aloud, by the dialogue's id. */
  dialogueDetails: Record<string, CachedBeginnerDialogue | undefined>;
};

export type CachedBeginnerDialogue = { utterances: { id: string; audioUrl?: string | null }[] };

const openCache = createHistoryOpener(
  'beginner_village_cache',
  `
    cache_key text primary key not null,
    release_id text not null,
    payload text not null,
    updated_at text not null`,
);

const bundles = new Map<string, CachedBeginnerVillageBundle>();

export function beginnerVillageCacheKey(userId: string): string {
  return `v1:${encodeURIComponent(userId)}`;
}

/** The last bundle that had letters, or null, also when it can't be read. */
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
    if (!isUsable(stored)) return null;
    bundles.set(key, stored);
    return stored;
  } catch {
    return null;
  }
}

/** Keeps a bundle with letters and ignores any other. It comes without dialogues: those that are kept stay. */
export async function writeBeginnerVillageCache(
  key: string,
  bundle: Omit<CachedBeginnerVillageBundle, 'dialogueDetails'>,
): Promise<void> {
  const earlier = await readBeginnerVillageCache(key);
  await keepBundle(key, { ...bundle, dialogueDetails: earlier?.dialogueDetails ?? {} });
}

/** Keeps a dialogue with the bundle, so that its recordings can be found later. */
export async function keepBeginnerDialogue(
  key: string,
  dialogueId: string,
  dialogue: CachedBeginnerDialogue,
): Promise<void> {
  const bundle = await readBeginnerVillageCache(key);
  if (!bundle) return;
  const dialogueDetails = { ...bundle.dialogueDetails, [dialogueId]: dialogue };
  await keepBundle(key, { ...bundle, dialogueDetails });
}

export async function clearBeginnerVillageCache(key: string): Promise<void> {
  bundles.delete(key);
  const database = await openCache();
  await database.runAsync('delete from beginner_village_cache where cache_key = ?', [key]);
}

/** Where it can't be stored, it lasts until the next start. */
async function keepBundle(key: string, bundle: CachedBeginnerVillageBundle): Promise<void> {
  if (!isUsable(bundle)) return;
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

function isUsable(value: unknown): value is CachedBeginnerVillageBundle {
  const bundle = value as Partial<CachedBeginnerVillageBundle> | null;
  return Boolean(bundle?.release?.id && bundle.alphabet?.length && bundle.dialogueDetails);
}
