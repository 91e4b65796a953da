import * as v from 'valibot';

import { createSerialQueue } from '@/platform/serialQueue';
import { createPreference } from '@/storage/createPreference';
import { parseAnswer } from './answers';
import { forgetLearner, KEPT_KEY, queryClient } from './queryClient';

/** Each piece of work, with its key. */
const StoredWork = v.array(v.tuple([v.pipe(v.array(v.unknown()), v.readonly()), v.unknown()]));

const storedWork = createPreference({
  getKey: (_device: object) => 'brisvanel:kept-work',
  parse: (text) => parseAnswer(text, StoredWork),
  format: JSON.stringify,
});

// A save that came before the restore would write that there is nothing.
const inTurn = createSerialQueue();

/** Gives pages back what they had left when the application ended. What they have left since is newer. */
export function restoreKeptWork(): Promise<void> {
  return inTurn(async () => {
    for (const [key, work] of (await storedWork.read({})) ?? []) {
      queryClient.setQueryData(key, (newer: unknown) => newer ?? work);
    }
  });
}

let nextSave: Promise<void> | undefined;

/** Writes what pages have left to the device. All who ask before its turn comes share one save. */
export function saveKeptWork(): Promise<void> {
  return (nextSave ??= inTurn(() => {
    nextSave = undefined;
    return storedWork.save({}, queryClient.getQueriesData({ queryKey: [KEPT_KEY] }));
  }));
}

/** For a learner whose account is gone. At a start, it may not have been restored yet. */
export function clearKeptWork(userId: string): Promise<void> {
  return inTurn(async () => {
    forgetLearner(userId);
    const stored = (await storedWork.read({})) ?? [];
    await storedWork.save(
      {},
      stored.filter(([key]) => !key.includes(userId)),
    );
  });
}
